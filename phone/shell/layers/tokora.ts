import type { Phone } from "../../phone.ts";
import type { ShellPart } from "../plugin.ts";
import { openDialog } from "./dialogs.ts";

/** Native's action for the soft token: the customer confirms with a code of that app, or the answer is "close". */
export const tokora = (phone: Phone) => {
  const confirm = async () => {
    const yes = await openDialog(
      phone,
      "Tokora",
      [document.createTextNode(phone.say("Xác nhận giao dịch bằng mã của ứng dụng?", "Confirm with the app's code?"))],
      [phone.say("Xác nhận", "Confirm"), phone.say("Hủy", "Cancel")],
    );
    return yes ? { otp: "123456" } : ("close" as const);
  };
  return { TokoraBottomPlugin: { openTokoraBottom: confirm }, KMTokoraPopupPlugin: { open: confirm } } satisfies ShellPart;
};

import type { Phone } from "../../phone.ts";
import type { ShellPart } from "../plugin.ts";
import { openDialog } from "./dialogs.ts";

/** Makes native's actions for the soft token. The customer agrees to confirm with its code, or the answer is "close". */
export const makeTokoraActions = (phone: Phone) => {
  const confirm = async () => {
    const hasAgreed = await openDialog(
      phone,
      "Tokora",
      [document.createTextNode(phone.say("Xác nhận giao dịch bằng mã của ứng dụng?", "Confirm with the app's code?"))],
      [phone.say("Xác nhận", "Confirm"), phone.say("Hủy", "Cancel")],
    );
    return hasAgreed ? { otp: "123456" } : ("close" as const);
  };
  return { TokoraBottomPlugin: { openTokoraBottom: confirm }, KMTokoraPopupPlugin: { open: confirm } } satisfies ShellPart;
};

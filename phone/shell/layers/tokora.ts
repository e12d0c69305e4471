import type { Phone } from "../../phone.ts";
import type { Part } from "../plugin.ts";
import { ask } from "./dialogs.ts";

/** The soft token: confirms with a code of its own, or answers "close". */
export const tokora = (phone: Phone) => {
  const confirm = async () => {
    const yes = await ask(
      phone,
      "Tokora",
      [document.createTextNode(phone.say("Xác nhận giao dịch bằng mã của ứng dụng?", "Confirm with the app's code?"))],
      [phone.say("Xác nhận", "Confirm"), phone.say("Hủy", "Cancel")],
    );
    return yes ? { otp: "123456" } : ("close" as const);
  };
  return { TokoraBottomPlugin: { openTokoraBottom: confirm }, KMTokoraPopupPlugin: { open: confirm } } satisfies Part;
};

import { fillAndOpenReceipt } from "../../backend/result.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";

export const RESULT = "passSettingSuccessPage";

export const fillReceipt = (text: string): void => writeValue(`#${RESULT}_title`, text);

export const openPasswordReceipt = (text: string): void => fillAndOpenReceipt(RESULT, () => fillReceipt(text));

/** Returns the text on where to check whether the password that protects the settings was set or turned off, for when no answer comes. */
export const whereToCheck = () =>
  say(
    "Quý khách vui lòng mở lại mục Mật khẩu cài đặt để xem kết quả trước khi thử lại.",
    "Please open “Settings password” again and see whether it has changed before you try again.",
  );

/** Returns the request with the customer's user name added, as the bank expects it for the settings password. */
export const withUserName = <R extends object>(request: R) => ({ header: {}, inputValue: user().userName, ...request });

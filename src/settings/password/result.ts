import { showResult } from "../../backend/result.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";

export const RESULT = "passSettingSuccessPage";

export const fillReceipt = (text: string): void => setValueElement(`#${RESULT}_title`, text);

export const showReceipt = (text: string): void => showResult(RESULT, () => fillReceipt(text));

/** Returns the text on where to look when the outcome is unknown. */
export const whereToCheck = () =>
  say(
    "Quý khách vui lòng mở lại mục Mật khẩu cài đặt để xem kết quả trước khi thử lại.",
    "Please open “Settings password” again and see whether it has changed before you try again.",
  );

/** Returns a request about the settings password with the customer's user name in it. */
export const withUserName = <R extends object>(request: R) => ({ header: {}, inputValue: user().name, ...request });

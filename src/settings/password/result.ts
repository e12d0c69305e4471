import { showResult } from "../../backend/result.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";

export const RESULT = "passSettingSuccessPage";

export const fillDone = (text: string): void => setValueElement(`#${RESULT}_title`, text);

export const showDone = (text: string): void => showResult(RESULT, () => fillDone(text));

/** What to do when nobody knows what has become of an order. */
export const lookAtPassword = () =>
  say(
    "Quý khách vui lòng mở lại mục Mật khẩu cài đặt để xem kết quả trước khi thử lại.",
    "Please open “Settings password” again and see whether it has changed before you try again.",
  );

/** A request about the customer's own settings password. */
export const ofCustomer = <R extends object>(request: R) => ({ header: {}, inputValue: user().name, ...request });

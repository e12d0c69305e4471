import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PasswordRequest } from "./functions.ts";
import { whereToCheck } from "./result.ts";

/** What the customer does on the page. At each step they enter a password of four digits. At the last step they repeat the new password. */
export interface PasswordTask {
  steps: readonly TextKey[];
  makeRequest(password: string, entered: readonly string[]): PasswordRequest;
  successText(): string;
  /** Returns the text on how to find out whether it was done, for when no answer comes. */
  whereToCheck(): string;
}

const newPasswordFields = (password: string) =>
  ({ newPassword: password, confirmPassword: password, isSetupPassword: "Y" }) satisfies Partial<PasswordRequest>;

export const CREATE_PASSWORD: PasswordTask = {
  steps: ["ps.importPassSet", "ps.passConfirm_setting"],
  makeRequest: (password) => ({ actionCode: "UPDATE_SETTING_PASS", ...newPasswordFields(password) }),
  successText: () => say("Mật khẩu cài đặt đã được thiết lập thành công", "Your settings password has been set"),
  whereToCheck,
};

export const CHANGE_PASSWORD: PasswordTask = {
  steps: ["ps.passOld", "ps.passNew", "ps.passConfirm"],
  makeRequest: (password, [presentPassword = ""]) => ({
    actionCode: "CHANGE_SETTING_PASS",
    presentPassword,
    ...newPasswordFields(password),
  }),
  successText: () => getText("ps.changeSuccessPass"),
  // Opening the page again shows only whether there is a password
  whereToCheck: () =>
    say(
      "Lần tới, Quý khách vui lòng thử mật khẩu mới trước. Nếu không đúng, mật khẩu cũ vẫn còn hiệu lực.",
      "Next time, try the new password first. If it's wrong, the old one still applies.",
    ),
};

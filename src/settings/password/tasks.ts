import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PasswordRequest } from "./functions.ts";

/** What the customer does on the page. At each step they enter a password of four digits. At the last step they repeat the new password. */
export interface PasswordTask {
  steps: readonly TextKey[];
  makeRequest(password: string, entered: readonly string[]): PasswordRequest;
  successText(): string;
}

const newPasswordFields = (password: string) =>
  ({ newPassword: password, confirmPassword: password, isSetupPassword: "Y" }) satisfies Partial<PasswordRequest>;

export const CREATE_PASSWORD: PasswordTask = {
  steps: ["ps.importPassSet", "ps.passConfirm_setting"],
  makeRequest: (password) => ({ actionCode: "UPDATE_SETTING_PASS", ...newPasswordFields(password) }),
  successText: () => say("Mật khẩu cài đặt đã được thiết lập thành công", "Your settings password has been set"),
};

export const CHANGE_PASSWORD: PasswordTask = {
  steps: ["ps.passOld", "ps.passNew", "ps.passConfirm"],
  makeRequest: (password, [presentPassword = ""]) => ({
    actionCode: "CHANGE_SETTING_PASS",
    presentPassword,
    ...newPasswordFields(password),
  }),
  successText: () => getText("ps.changeSuccessPass"),
};

import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PasswordRequest } from "./functions.ts";

/** The entries that the page asks for one after the other, four digits each. The last entry repeats the one before it. */
export interface PasswordFlow {
  steps: readonly TextKey[];
  request(password: string, entries: readonly string[]): PasswordRequest;
  done(): string;
}

const newPasswordFields = (password: string) =>
  ({ newPassword: password, confirmPassword: password, isSetupPassword: "Y" }) satisfies Partial<PasswordRequest>;

/** Sets a password for a customer who has none yet. */
export const CREATE_PASSWORD: PasswordFlow = {
  steps: ["ps.importPassSet", "ps.passConfirm_setting"],
  request: (password) => ({ actionCode: "UPDATE_SETTING_PASS", ...newPasswordFields(password) }),
  done: () => say("Mật khẩu cài đặt đã được thiết lập thành công", "Your settings password has been set"),
};

/** Replaces the password that the customer has. */
export const CHANGE_PASSWORD: PasswordFlow = {
  steps: ["ps.passOld", "ps.passNew", "ps.passConfirm"],
  request: (password, [presentPassword = ""]) => ({
    actionCode: "CHANGE_SETTING_PASS",
    presentPassword,
    ...newPasswordFields(password),
  }),
  done: () => getText("ps.changeSuccessPass"),
};

import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PasswordRequest } from "./functions.ts";

/** What is asked for one after the other, four digits each time. The last entry repeats the one before it. */
export interface Flow {
  steps: readonly TextKey[];
  request(password: string, entries: readonly string[]): PasswordRequest;
  done(): string;
}

const twice = (password: string) =>
  ({ newPassword: password, confirmPassword: password, isSetupPassword: "Y" }) satisfies Partial<PasswordRequest>;

/** For whoever has no settings password yet. */
export const CREATE: Flow = {
  steps: ["ps.importPassSet", "ps.passConfirm_setting"],
  request: (password) => ({ actionCode: "UPDATE_SETTING_PASS", ...twice(password) }),
  done: () => say("Mật khẩu cài đặt đã được thiết lập thành công", "Your settings password has been set"),
};

export const CHANGE: Flow = {
  steps: ["ps.passOld", "ps.passNew", "ps.passConfirm"],
  request: (password, [presentPassword = ""]) => ({ actionCode: "CHANGE_SETTING_PASS", presentPassword, ...twice(password) }),
  done: () => getText("ps.changeSuccessPass"),
};

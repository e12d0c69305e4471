/** The four digits of a settings password, which isn't the password for signing in. */
type Digits = string;

interface NewPassword {
  newPassword: Digits;
  confirmPassword: Digits;
  isSetupPassword: "Y";
}

export type PasswordRequest =
  | { actionCode: "CHECK_SETTING_PASS" }
  | ({ actionCode: "UPDATE_SETTING_PASS" } & NewPassword)
  | ({ actionCode: "CHANGE_SETTING_PASS"; presentPassword: Digits } & NewPassword)
  | { actionCode: "DELETE_SETTING_PASS"; isSetupPassword: "N" };

/** Every request names the signed-in customer. */
interface WithUserName {
  header: Record<string, never>;
  inputValue: string | number;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    updateSettingPassword: {
      request: WithUserName & PasswordRequest;
      /** A password is set when the check gives `isDefault` "N" and `isSetupPassword` "Y". `otpId` comes when it is being turned off. */
      answer: { isDefault?: string; isSetupPassword?: string; otpId?: string };
    };
    confirmSettingPassword: {
      request: WithUserName & { actionCode: "DELETE_SETTING_PASS"; isSetupPassword: "N"; otp: string | null; otpId?: string };
      answer: object;
    };
  }
}

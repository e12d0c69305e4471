/** Four digits that the customer sets beside the password of the sign-in. */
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
interface OfCustomer {
  header: Record<string, never>;
  inputValue: string | number;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    updateSettingPassword: {
      ask: OfCustomer & PasswordRequest;
      /** To the check: a password is set when the first is "N" and the second "Y". To turning it off: the id of the code. */
      answer: { isDefault?: string; isSetupPassword?: string; otpId?: string };
    };
    confirmSettingPassword: {
      ask: OfCustomer & { actionCode: "DELETE_SETTING_PASS"; isSetupPassword: "N"; otp: string | null; otpId?: string };
      answer: object;
    };
  }
}

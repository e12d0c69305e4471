import { checkFields } from "../checks.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { sign } from "../signature.ts";
import { perCustomer } from "../store.ts";
import { commit, initiate } from "../transactions.ts";

/** Returns the hash of a customer's settings password, which is empty while none is set. */
const passwordOf = perCustomer(() => ({ hash: "", wasSet: false }));

/** The bank's functions for the password that protects the settings. */
export const settingsPassword: Handlers<"updateSettingPassword" | "confirmSettingPassword"> = {
  updateSettingPassword(ask, desk) {
    const kept = passwordOf(desk.store);
    checkFields(desk, { inputValue: ask.inputValue === desk.store.customer.userName });
    switch (ask.actionCode) {
      case "CHECK_SETTING_PASS":
        // Customers who have never set one have the default password
        return kept.wasSet
          ? { isDefault: "N", isSetupPassword: kept.hash ? "Y" : "N" }
          : { isDefault: "Y", isSetupPassword: "Y" };
      case "UPDATE_SETTING_PASS":
        if (kept.hash) throw new Refusal("ZLV-0071", desk.say("Mật khẩu cài đặt đã có.", "There is a settings password."));
        Object.assign(kept, { hash: hashOfNew(desk, ask), wasSet: true });
        return {};
      case "CHANGE_SETTING_PASS":
        if (hash(desk, ask.presentPassword) !== kept.hash)
          throw new Refusal("ZLV-0072", desk.say("Mật khẩu cũ không đúng.", "The old password is wrong."));
        kept.hash = hashOfNew(desk, ask);
        return {};
      case "DELETE_SETTING_PASS": {
        const { otpId } = initiate(desk, "2", () => {
          kept.hash = "";
          return {};
        });
        return { otpId };
      }
    }
  },
  confirmSettingPassword: (ask, desk) => commit(desk, ask),
};

/** Returns the hash of a new password. Refuses one of four equal digits, and the old one. */
function hashOfNew(desk: Desk, { newPassword, confirmPassword }: { newPassword: string; confirmPassword: string }): string {
  const next = hash(desk, newPassword);
  checkFields(desk, { newPassword: /^\d{4}$/.test(newPassword) });
  if (/^(\d)\1+$/.test(newPassword) || newPassword !== confirmPassword || next === passwordOf(desk.store).hash)
    throw new Refusal(
      "WRONG_INPUT",
      desk.say(
        "Vui lòng chọn mật khẩu khác, không gồm bốn số giống nhau.",
        "Please choose another one, not of four equal digits.",
      ),
    );
  return next;
}

const hash = ({ store }: Desk, password: string): string => sign(`${store.customer.userName} ${password}`);

import { checkFields } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { sign } from "../signature.ts";
import { perCustomer } from "../store.ts";
import { commit, openTransaction } from "../transactions.ts";

/** Returns the record of a customer's settings password. Its hash is empty while no password is set. */
const passwordRecordOf = perCustomer(() => ({ hash: "", wasSet: false }));

/** The bank's functions for the password that protects the settings. */
export const settingsPassword: Handlers<"updateSettingPassword" | "confirmSettingPassword"> = {
  updateSettingPassword(request, context) {
    const record = passwordRecordOf(context.store);
    checkFields(context, { inputValue: request.inputValue === context.store.customer.userName });
    switch (request.actionCode) {
      case "CHECK_SETTING_PASS":
        // Customers who have never set one have the default password
        return record.wasSet
          ? { isDefault: "N", isSetupPassword: record.hash ? "Y" : "N" }
          : { isDefault: "Y", isSetupPassword: "Y" };
      case "UPDATE_SETTING_PASS":
        if (record.hash) throw new Refusal("ZLV-0071", context.say("Mật khẩu cài đặt đã có.", "There is a settings password."));
        Object.assign(record, { hash: hashOfNew(context, request), wasSet: true });
        return {};
      case "CHANGE_SETTING_PASS":
        if (hash(context, request.presentPassword) !== record.hash)
          throw new Refusal("ZLV-0072", context.say("Mật khẩu cũ không đúng.", "The old password is wrong."));
        record.hash = hashOfNew(context, request);
        return {};
      case "DELETE_SETTING_PASS": {
        const { otpId } = openTransaction(context, "2", () => {
          record.hash = "";
          return {};
        });
        return { otpId };
      }
    }
  },
  confirmSettingPassword: (request, context) => commit(context, request),
};

/** Returns the hash of a new password. Refuses four equal digits, and the old password. */
function hashOfNew(
  context: RequestContext,
  { newPassword, confirmPassword }: { newPassword: string; confirmPassword: string },
): string {
  const next = hash(context, newPassword);
  checkFields(context, { newPassword: /^\d{4}$/.test(newPassword) });
  if (/^(\d)\1+$/.test(newPassword) || newPassword !== confirmPassword || next === passwordRecordOf(context.store).hash)
    throw new Refusal(
      "WRONG_INPUT",
      context.say(
        "Vui lòng chọn mật khẩu khác, không gồm bốn số giống nhau.",
        "Please choose another one, not of four equal digits.",
      ),
    );
  return next;
}

const hash = ({ store }: RequestContext, password: string): string => sign(`${store.customer.userName} ${password}`);

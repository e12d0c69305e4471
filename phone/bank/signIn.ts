import type { LoginResponse } from "../../src/session/session.ts";
import { identityOf } from "./customerFiles.ts";
import type { Customer } from "./customers.ts";
import { confirmationSettingsOf } from "./settings/confirming.ts";
import type { Store } from "./store.ts";

/** Returns the id that the bank's records have for a customer. */
export const userIdOf = ({ userName }: Customer): string => `7${userName.slice(-6)}`;

/** Returns the record of a customer who has just signed in, which native passes to the app. */
export function loginResponse(store: Store, sessionId: string): LoginResponse {
  const { customer } = store;
  const { from } = confirmationSettingsOf(store);
  const { userName, email, bankAccount } = customer;
  const id = userName.slice(-6);
  return {
    user: {
      userId: userIdOf(customer),
      custNo: `CN${id}`,
      custId: `8${id}`,
      verifyTrans: "S",
      verifyTransAmount: String(from),
      primaryPhone: userName,
      primaryEmail: email,
    },
    session: { sessionId },
    account: { accountNo: userName, accountStatus: "A" },
    customer: {
      ...identityOf(customer),
      cifNo: bankAccount && `CIF${id}`,
      registerInfoBy: "",
      registerVerifyStatus: "Y",
    },
  };
}

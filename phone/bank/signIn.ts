import type { LoginResponse } from "../../src/session/session.ts";
import { makeIdentity } from "./customerFiles.ts";
import type { Customer } from "./customers.ts";
import { confirmingRecordOf } from "./settings/confirming.ts";
import type { Store } from "./store.ts";

/** Returns a customer's id in the bank's records, which isn't their user name. */
export const userIdOf = ({ userName }: Customer): string => `7${userName.slice(-6)}`;

/** Makes the record of a customer who has just signed in, which native passes to the app. */
export function makeLoginResponse(store: Store, sessionId: string): LoginResponse {
  const { customer } = store;
  const { from } = confirmingRecordOf(store);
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
      ...makeIdentity(customer),
      cifNo: bankAccount && `CIF${id}`,
      registerInfoBy: "",
      registerVerifyStatus: "Y",
    },
  };
}

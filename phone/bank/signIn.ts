import type { LoginResponse } from "../../src/session/session.ts";
import type { Customer } from "./customers.ts";

/** The record of a customer who has just signed in, as native hands it to the app. */
export function loginResponse({ userName, name, email, bankAccount }: Customer, sessionId: string): LoginResponse {
  const id = userName.slice(-6);
  return {
    user: {
      userId: `7${id}`,
      custNo: `CN${id}`,
      custId: `8${id}`,
      verifyTrans: "S",
      verifyTransApp: "S",
      verifyTransAmount: "500000",
      primaryPhone: userName,
      primaryEmail: email,
    },
    session: { sessionId, accountNo: userName },
    account: { accountClass: "PER", accountNo: userName, accountStatus: "A" },
    customer: {
      cifNo: bankAccount && `CIF${id}`,
      customerName: name,
      customerNo: `CN${id}`,
      customerId: `8${id}`,
      uniqueId: "1",
      uniqueValue: `001192${id}`,
      identifyId: "5",
      mobilePhone: userName,
      email,
      fullAddress: "12 phố Sao Mai, Hà Nội",
      registerInfoBy: "",
      registerVerifyStatus: "Y",
    },
  };
}

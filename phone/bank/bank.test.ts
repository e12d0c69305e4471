import { expect, test } from "vitest";
import { makeSignedHeader, type RequestHeader } from "../../src/backend/requestHeader.ts";
import { readAnswer, restoreBankValues } from "../../src/core/answer.ts";
import { fakeNative } from "../fakeNative.ts";
import { writeAnswer } from "./answers.ts";
import { makeBank } from "./bank.ts";
import { isSameRecord } from "./checks.ts";
import { makeContext } from "./context.ts";
import { CUSTOMERS } from "./customers.ts";
import { findMissingField } from "./missingFields.ts";
import { makeStore } from "./store.ts";
import { commit, openTransaction } from "./transactions.ts";

const header = (parts: Partial<RequestHeader> = {}) => ({ language: "vi", ...parts }) as RequestHeader;

test("the app can read answers in the untidy form of the real bank", () => {
  const answer = { list: [{ a: "" }], none: [], noneEither: [], two: [1, 2], left: undefined, no: null, digits: "12" };
  const sent = writeAnswer(answer);
  expect(JSON.stringify(sent)).toContain('"list":{"a":{"":"http');
  expect(JSON.stringify(sent)).toContain('"none":{"nil":"true"}');
  expect(JSON.stringify(sent)).toContain('"no":null,"digits":12');
  expect(structuredClone(readAnswer(sent as object))).toEqual({
    list: { a: "" },
    none: "",
    two: ["1", "2"],
    no: "",
    digits: "12",
  });
});

test("a record counts as unchanged if only fields that the request fills in differ", () => {
  const sent = { accountNo: "060012", email: "", rates: [{ code: "RATE", value: "5.6" }] };
  const read = readAnswer<Partial<typeof sent>>(writeAnswer(sent) as object);
  const { email, ...rest } = read;
  const returned = [read, { ...read, amount: "1" }, rest, { ...read, rates: [{ code: "RATE", value: "6" }] }];
  expect(returned.map((record) => isSameRecord(restoreBankValues(record), sent))).toEqual([true, false, false, false]);
  expect(returned.map((record) => isSameRecord(restoreBankValues(record), sent, "amount", "value"))).toEqual([
    true,
    true,
    false,
    true,
  ]);
});

test("a transaction is carried out once, only as it was opened, and with the right code within three tries", () => {
  const codes: string[] = [];
  const store = makeStore(structuredClone(CUSTOMERS[0] as (typeof CUSTOMERS)[0]));
  const context = makeContext({ header: header() }, store, ({ code }) => codes.push(code));
  const [wallet] = store.sources;
  const pay = () => {
    if (wallet) wallet.balance -= 1000;
    return { paid: true };
  };
  const attempt = (transId: string, otp?: string, sourceId?: string) => {
    try {
      return commit(
        makeContext({ header: header({ transId, sourceId }) }, store, () => {}),
        { otp },
      );
    } catch (refusal) {
      return (refusal as { code: string }).code;
    }
  };
  const first = openTransaction(context, "2", pay).transId;
  expect([attempt(first), attempt(first, "0")]).toEqual(["OTP_ISNOTNULL", "OTP_FAIL_INPUT"]);
  expect(attempt(first, codes[0], "2")).toBe("ZLV-0400");
  expect([attempt(first, codes[0]), attempt(first, codes[0])]).toEqual([{ paid: true }, { paid: true }]);
  expect(store.customer.balances.wallet).toBe(12_479_000);

  const second = openTransaction(context, "2", pay).transId;
  expect([1, 2, 3].map(() => attempt(second, "0"))).toEqual(["OTP_FAIL_INPUT", "OTP_FAIL_INPUT", "OTP_FAIL_OVER_INPUT"]);
  expect(attempt(second, codes[1])).toBe("GO_HOME");
  expect(attempt(openTransaction(context, "0", pay).transId)).toEqual({ paid: true });
});

test.each([
  ["categoryCode", { header: { categoryCode: "" } }],
  ["loanAccounts.loanAccountNo", { otp: null, loanAccounts: [{ loanAccountNo: "1" }, { loanAccountNo: "" }] }],
  ["loanAccounts", { otp: null, loanAccounts: [] }],
  ["otp?", { loanAccounts: [{ loanAccountNo: "1" }] }],
  [undefined, { otp: null, loanAccounts: [{ loanAccountNo: "1" }] }],
])("the bank refuses a request that lacks a needed field: %s", (missing, parts) => {
  const header = {
    categoryCode: "D_OPEN_LOANS",
    productCode: "WITHDRAWAL_LOAN",
    sourceType: "COREPN",
    sourceId: "1",
    transId: "FT1",
  };
  expect(findMissingField("loanCreateLoanAccount", { header, ...parts })).toBe(missing);
});

test("the bank refuses an ended session, and its next answer has the trouble that was prepared", async () => {
  const bank = makeBank();
  const [customer] = bank.customers;
  if (!customer) throw new Error("The bank has no customers");
  expect(bank.signIn(customer.userName, "?")).toBeUndefined();
  const signIn = () => bank.signIn(customer.userName, customer.password)?.session.sessionId;
  const code = async (sessionId?: string) => {
    const answer = bank.ask(
      "reSendOTP_KMB",
      { body: { header: header({ sessionId }), mobileNo: customer.userName, otpId: "OTP1", refId: null } },
      customer,
    );
    return ((await answer) as { resultCode: string }).resultCode;
  };
  const old = signIn();
  const session = signIn();
  // No transaction is open, so the bank answers an accepted request by leading the customer home
  expect([await code(old), await code(""), await code(session)]).toEqual(["LOG_OUT", "LOG_OUT", "GO_HOME"]);

  bank.answerNext("accessDenied");
  bank.answerNext("noConnection");
  bank.answerNext("failure", "getListProvider");
  expect(await code(session)).toBe("CATEGORY-ACCESS-DENIED");
  await expect(code(session)).rejects.toContain("Không kết nối");
  expect(await code(session)).toBe("GO_HOME");
  bank.signOut(customer);
  expect(await code(session)).toBe("LOG_OUT");
});

test("the bank accepts only values that native has signed", () => {
  const native = fakeNative();
  const bank = makeBank();
  let signed = header();
  makeSignedHeader({ transId: "T1", categoryCode: "D_BILL" }, ["100200", "", 5000], (full) => {
    signed = full;
  });
  native.answer("sign", bank.sign(String(native.lastArgs("sign")?.[0])));
  const context = makeContext({ header: signed }, undefined, () => {});
  context.checkSignature("100200", 5000);
  expect(() => context.checkSignature("100200", 50_000)).toThrow();
});

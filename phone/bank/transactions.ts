import { checkFields, compareFields } from "./checks.ts";
import type { Customer } from "./customers.ts";
import { type Desk, Refusal } from "./desk.ts";
import type { OtpStatus } from "./settings/confirming.ts";
import { perCustomer } from "./store.ts";

interface Transaction {
  /** The details that the transaction was opened with. The commit must repeat them. */
  details: Record<string, unknown>;
  transId: string;
  otpId: string;
  /** The id by which the commit names the code. */
  commitId: string;
  /** The code that confirms the transaction. Undefined if none is needed. */
  code?: string;
  otpStatus: OtpStatus;
  triesLeft: number;
  carryOut(ask: object): object;
  /** The answer to the commit, once the transaction is carried out. */
  done?: object;
}

/** Returns a customer's transactions, open and carried out. */
const transactionsOf = perCustomer<Transaction[]>(() => []);
/** The last transaction number of each customer. Numbers go on even if the bank's records start over. */
const lastNumbers = new WeakMap<Customer, number>();

/** The answer to an initiation. `otpStatus` "0" means that no code is needed. */
export interface Initiated {
  transId: string;
  /** The code's id, under both names that services use. */
  otpId: string;
  hiddenTransId: string;
  challengeCode: string;
  otpStatus: OtpStatus;
}

/**
 * Opens a transaction and sends the customer its code if one is needed. `carryOut` runs once, at the commit: it gets the commit's
 * request and returns its answer.
 */
export function initiate<A extends object>(desk: Desk, otpStatus: OtpStatus, carryOut: (ask: A) => object): Initiated {
  const all = transactionsOf(desk.store);
  const number = (lastNumbers.get(desk.store.customer) ?? 1000) + 1;
  lastNumbers.set(desk.store.customer, number);
  const transaction: Transaction = {
    details: detailsOf(desk),
    transId: `FT${number}`,
    // An id of digits alone arrives as a number
    otpId: `88${number}`,
    commitId: `88${number}`,
    otpStatus,
    triesLeft: 3,
    carryOut: carryOut as Transaction["carryOut"],
  };
  all.push(transaction);
  if (otpStatus !== "0") sendCode(desk, transaction);
  const { transId, otpId } = transaction;
  return { transId, otpId, hiddenTransId: otpId, challengeCode: "", otpStatus };
}

/** Gives the code an id of its own, for services whose commit names it by another id than the OTP screen does. */
export function withSeparateOtpId(desk: Desk, initiated: Initiated): Initiated {
  const otpId = `ID-${initiated.transId}`;
  findTransaction(desk, ({ transId }) => transId === initiated.transId).commitId = otpId;
  return { ...initiated, otpId };
}

/** Sends a new code for an open transaction. */
export function sendCodeAgain(desk: Desk, otpId: string): void {
  sendCode(
    desk,
    findTransaction(desk, (one) => one.otpId === otpId),
  );
}

/** Carries out a transaction if its code is right. A repeated commit gets the same answer, and nothing is paid twice. */
export function commit<A extends object>(
  desk: Desk,
  confirmed: { otp?: string | null; otpId?: string | null; transId?: string },
): A {
  const transId = desk.header.transId || confirmed.transId;
  const { otpId } = confirmed;
  const transaction = findTransaction(
    desk,
    (one) => (transId ? one.transId === transId : otpId) && (!otpId || one.commitId === otpId),
  );
  if (!transaction.done) {
    checkCode(desk, transaction, confirmed.otp);
    checkSameDetails(desk, transaction);
    transaction.done = transaction.carryOut(confirmed);
  }
  return transaction.done as A;
}

/** Refuses a commit whose details differ from those the transaction was opened with. It may leave some out. */
function checkSameDetails(desk: Desk, { details, transId }: Transaction): void {
  const now = detailsOf(desk);
  const before = Object.entries({ ...details, transId }).filter(([name]) => name in now);
  checkFields(desk, compareFields(now, Object.fromEntries(before)));
}

/** Returns a request's details. Some services have them in the header, others in the request itself. */
function detailsOf({ request: { header, ...said } }: Desk): Record<string, unknown> {
  const { categoryCode, providerCode, sourceType, sourceId } = header;
  return { categoryCode, providerCode, sourceType, sourceId, ...said };
}

/** Sends the customer a new code, by text message or from the soft token's app. */
function sendCode(desk: Desk, transaction: Transaction): void {
  const code = String(Math.floor(100_000 + Math.random() * 900_000));
  transaction.code = code;
  const { transId, otpStatus } = transaction;
  desk.sendMessage(
    desk.say(
      `${code} là mã xác thực (OTP) của giao dịch ${transId}. Không cung cấp mã này cho bất kỳ ai.`,
      `${code} is the OTP for transaction ${transId}. Never give it to anybody.`,
    ),
    code,
    otpStatus === "4" ? "QVB OTP" : undefined,
  );
}

/** Finds an open or carried out transaction. Refuses the request if there is none, or if the code was wrong too often. */
function findTransaction(desk: Desk, fits: (transaction: Transaction) => unknown): Transaction {
  const found = transactionsOf(desk.store).find(fits);
  if (found && (found.triesLeft > 0 || found.done)) return found;
  throw new Refusal("GO_HOME", desk.say("Giao dịch không còn hiệu lực.", "This transaction is no longer valid."));
}

/** Refuses a missing or wrong code. After the third wrong one the transaction is closed. */
function checkCode(desk: Desk, transaction: Transaction, otp: string | null | undefined): void {
  if (!transaction.code || transaction.code === otp) return;
  if (!otp) throw new Refusal("OTP_ISNOTNULL", desk.say("Quý khách chưa nhập mã OTP.", "Please enter the OTP."));
  transaction.triesLeft -= 1;
  throw transaction.triesLeft > 0
    ? new Refusal("OTP_FAIL_INPUT", desk.say("Mã OTP không đúng.", "This OTP is wrong."))
    : new Refusal(
        "OTP_FAIL_OVER_INPUT",
        desk.say("Quý khách đã nhập sai mã OTP quá số lần cho phép.", "You have entered a wrong OTP too many times."),
      );
}

import { checkFields, compareFields } from "./checks.ts";
import { Refusal, type RequestContext } from "./context.ts";
import type { Customer } from "./customers.ts";
import type { OtpStatus } from "./settings/confirming.ts";
import { perCustomer } from "./store.ts";

interface Transaction {
  /** The fields of the first request. Those that the commit has too must be equal. */
  details: Record<string, unknown>;
  transId: string;
  otpId: string;
  /** The code's id in the commit. */
  commitId: string;
  /** The code that confirms the transaction. Undefined if none is needed. */
  code?: string;
  otpStatus: OtpStatus;
  triesLeft: number;
  carryOut(request: object): object;
  /** The answer to the commit. Undefined until the transaction is carried out. */
  answer?: object;
}

/** Returns a customer's transactions, whether carried out or not. */
const transactionsOf = perCustomer<Transaction[]>(() => []);
/** The last transaction number of each customer. `Bank.reset` doesn't set it back. */
const lastNumbers = new WeakMap<Customer, number>();

/** The answer to a transaction's first request. `otpStatus` "0" means that no code is needed. */
export interface OpenedTransaction {
  transId: string;
  /** The code's id, under both names that services use. */
  otpId: string;
  hiddenTransId: string;
  challengeCode: string;
  otpStatus: OtpStatus;
}

/**
 * Opens a transaction and sends the customer a code, unless `otpStatus` is "0". Returns the answer to the first request. `carryOut`
 * runs once, at the commit. It gets the commit's request and returns the answer to it.
 */
export function openTransaction<A extends object>(
  context: RequestContext,
  otpStatus: OtpStatus,
  carryOut: (request: A) => object,
): OpenedTransaction {
  const all = transactionsOf(context.store);
  const number = (lastNumbers.get(context.store.customer) ?? 1000) + 1;
  lastNumbers.set(context.store.customer, number);
  const transaction: Transaction = {
    details: detailsOf(context),
    transId: `FT${number}`,
    // An id of digits alone comes to the app as a number
    otpId: `88${number}`,
    commitId: `88${number}`,
    otpStatus,
    triesLeft: 3,
    carryOut: carryOut as Transaction["carryOut"],
  };
  all.push(transaction);
  if (otpStatus !== "0") sendCode(context, transaction);
  const { transId, otpId } = transaction;
  return { transId, otpId, hiddenTransId: otpId, challengeCode: "", otpStatus };
}

/** Makes a transaction need another `otpId` for its commit than for a new code. Returns the answer with the one for the commit. */
export function withSeparateOtpId(context: RequestContext, opened: OpenedTransaction): OpenedTransaction {
  const otpId = `ID-${opened.transId}`;
  findTransaction(context, ({ transId }) => transId === opened.transId).commitId = otpId;
  return { ...opened, otpId };
}

/** Sends the customer a new code for a transaction. Refuses the request if there is no open one with this `otpId`. */
export function sendCodeAgain(context: RequestContext, otpId: string): void {
  sendCode(
    context,
    findTransaction(context, (transaction) => transaction.otpId === otpId),
  );
}

/**
 * Carries out an open transaction and returns the answer to the commit. Refuses a wrong code or changed details. A repeated commit
 * gets the same answer, and nothing is paid twice.
 */
export function commit<A extends object>(
  context: RequestContext,
  request: { otp?: string | null; otpId?: string | null; transId?: string },
): A {
  const transId = context.header.transId || request.transId;
  const { otpId } = request;
  const transaction = findTransaction(
    context,
    (open) => (transId ? open.transId === transId : otpId) && (!otpId || open.commitId === otpId),
  );
  if (!transaction.answer) {
    checkCode(context, transaction, request.otp);
    checkSameDetails(context, transaction);
    transaction.answer = transaction.carryOut(request);
  }
  return transaction.answer as A;
}

/** Refuses a commit whose details differ from those of the first request. It may leave some out. */
function checkSameDetails(context: RequestContext, { details, transId }: Transaction): void {
  const now = detailsOf(context);
  const before = Object.entries({ ...details, transId }).filter(([name]) => name in now);
  checkFields(context, compareFields(now, Object.fromEntries(before)));
}

/** Returns a request's details. Some services have them in the header, others in the request itself. */
function detailsOf({ request: { header, ...fields } }: RequestContext): Record<string, unknown> {
  const { categoryCode, providerCode, sourceType, sourceId } = header;
  return { categoryCode, providerCode, sourceType, sourceId, ...fields };
}

/** Sends the customer a new code, by text message or through the soft token's app. */
function sendCode(context: RequestContext, transaction: Transaction): void {
  const code = String(Math.floor(100_000 + Math.random() * 900_000));
  transaction.code = code;
  const { transId, otpStatus } = transaction;
  context.sendMessage(
    context.say(
      `${code} là mã xác thực (OTP) của giao dịch ${transId}. Không cung cấp mã này cho bất kỳ ai.`,
      `${code} is the OTP for transaction ${transId}. Never give it to anybody.`,
    ),
    code,
    otpStatus === "4" ? "QVB OTP" : undefined,
  );
}

/** Returns the first transaction that matches. Refuses the request if there is none, or if its code was wrong three times. */
function findTransaction(context: RequestContext, matches: (transaction: Transaction) => unknown): Transaction {
  const found = transactionsOf(context.store).find(matches);
  if (found && (found.triesLeft > 0 || found.answer)) return found;
  throw new Refusal("GO_HOME", context.say("Giao dịch không còn hiệu lực.", "This transaction is no longer valid."));
}

/** Refuses a missing or wrong code. After the third wrong one no code is accepted any more. */
function checkCode(context: RequestContext, transaction: Transaction, otp: string | null | undefined): void {
  if (!transaction.code || transaction.code === otp) return;
  if (!otp) throw new Refusal("OTP_ISNOTNULL", context.say("Quý khách chưa nhập mã OTP.", "Please enter the OTP."));
  transaction.triesLeft -= 1;
  throw transaction.triesLeft > 0
    ? new Refusal("OTP_FAIL_INPUT", context.say("Mã OTP không đúng.", "This OTP is wrong."))
    : new Refusal(
        "OTP_FAIL_OVER_INPUT",
        context.say("Quý khách đã nhập sai mã OTP quá số lần cho phép.", "You have entered a wrong OTP too many times."),
      );
}

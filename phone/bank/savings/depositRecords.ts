import { formatDay } from "../../../src/core/dates.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { checkFields, parseDay } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { BRANCH, fileNumberOf } from "../customerFiles.ts";
import { findSource } from "../funds.ts";
import {
  type Deposit,
  depositsOf,
  maturityDate,
  paidInterest,
  principalOf,
  termInterest,
  termStart,
  withdrawalToday,
} from "./deposits.ts";
import { dayFromToday, EARLY_RATE, sum } from "./interest.ts";

/** The bank's functions that list deposits and return their details. */
export const depositRecords: Handlers<"savQueryListAccountTD" | "savViewSavingDetail"> = {
  savQueryListAccountTD(request, context) {
    const hasDays = Boolean(request.fromOpenDate || request.toOpenDate);
    const [from, to] = [parseDay(request.fromOpenDate), parseDay(request.toOpenDate)];
    checkFields(context, {
      openDate: !hasDays || from <= to,
      productCode: request.requestType !== "1" || request.header.productCode === "SAVINGS_REDEEM",
    });
    const found = newestFirst(depositsOf(context.store))
      .filter(LISTS[request.requestType])
      .filter(({ channel }) => !request.channel || request.channel.split(",").includes(channel ?? ""))
      .filter(({ opened }) => !hasDays || (opened >= from && opened <= to))
      .slice(0, Number(request.resultLimit) || undefined);
    if (found.length === 0 && request.requestType === "0") throw nothingFound(context);
    return makeDepositList(found, context, withCommas);
  },

  savViewSavingDetail({ header, coreAccountNo, branchCode, source, channel }, context) {
    const deposit = findDeposit(context, coreAccountNo);
    const record = makeDepositRecord(deposit, context);
    checkFields(context, {
      branchCode: branchCode === record.branchCode && header.branchCode === branchCode,
      source: source === record.source,
      // The app leaves this out for a deposit that secures an overdraft
      channel: channel === (header.productCode === "CREATE_OVER_DRAFT" ? undefined : record.channel),
    });
    return { coreAccount: { ...record, accountOwner: undefined } };
  },
};

const LISTS: Record<"0" | "1" | "2" | "3", (deposit: Deposit) => boolean> = {
  0: () => true,
  1: ({ borrowed }) => borrowed === 0,
  2: canSecure,
  3: canSecure,
};

function canSecure({ kind, channel, borrowed }: Deposit): boolean {
  return kind === "ST" && channel !== "TELLER" && borrowed === 0;
}

/** Returns the answer to a request for a list of deposits. `format` writes their amounts in the form that the list needs. */
export function makeDepositList(deposits: Deposit[], context: RequestContext, format: (amount: number) => string = String) {
  const total = sum(deposits.map(principalOf));
  return {
    customerName: context.store.customer.name,
    coreAccounts: deposits.map((deposit) => ({ ...makeListedRecord(deposit, context), tdAmount: format(principalOf(deposit)) })),
    formattedTotalAmount: withCommas(total),
    totalAmount: total,
  };
}

/** Returns a deposit as the app gets it in a list: without `fullName`. */
export const makeListedRecord = (deposit: Deposit, context: RequestContext): DepositRecord => ({
  ...makeDepositRecord(deposit, context),
  fullName: undefined,
});

/** Finds one of the customer's deposits by its number. Refuses the request if there is none. */
export function findDeposit(context: RequestContext, number: string): Deposit {
  const deposit = depositsOf(context.store).find((deposit) => deposit.number === number);
  if (deposit) return deposit;
  throw new Refusal("SAV-0009", context.say("Không tìm thấy tài khoản tiết kiệm.", "There is no such deposit."));
}

/** Returns a deposit as the app gets it. */
export function makeDepositRecord(deposit: Deposit, context: RequestContext): DepositRecord {
  const { customer } = context.store;
  const { term, channel, rollsOver, plan, kind, lots } = deposit;
  const principal = principalOf(deposit);
  const rate = String(lots[0]?.rate ?? 0);
  const today = withdrawalToday(deposit);
  const paidOut = paidInterest(deposit);
  return {
    accountNo: deposit.number,
    accountOwner: customer.name,
    fullName: customer.name,
    cifNo: fileNumberOf(customer),
    branchCode: branchOf(deposit),
    mediateAccountNo: deposit.account,
    source: channel === "TELLER" ? "CORE" : "ONLINE",
    channel,
    accountDesc: kind === "GG" ? "TIET KIEM GUI GOP" : "TIET KIEM CO KY HAN",
    savingsCreateType: kind,
    savingsInterestType: deposit.interestPayment,
    savingsClassType: deposit.interestPayment,
    accountClass: deposit.accountClass,
    period: String(term.unit === "W" ? term.length * 7 : term.length).padStart(2, "0"),
    unitName: unitName(deposit, context.say),
    tdAmount: String(principal),
    tdAmountNumber: principal,
    totalAmount: String(principal + termInterest(deposit)),
    interestExpect: String(today.interest),
    totalAmountExpect: String(today.payout),
    accruedInterest: String(deposit.interestPayment === "DK" ? 0 : paidOut),
    totalBeforeInterest: String(deposit.interestPayment === "DK" ? paidOut : 0),
    totalRegressAmount: String(today.takenBack),
    flexLimitAmount: kind === "LH" ? String(PART_STEP) : "",
    beforeSavingsAmount: String(lots[0]?.amount ?? 0),
    afterSavingsAmount: withCommas(principal),
    amt: rate,
    rate: String(EARLY_RATE),
    listRate: [{ code: "RATE", value: rate, description: context.say("Lãi suất của tài khoản", "The account's own rate") }],
    valueRate: rate,
    openDate: formatDay(deposit.opened),
    intStartDate: formatDay(termStart(deposit)),
    endDate: formatDay(maturityDate(deposit)),
    accountingDate: formatDay(dayFromToday()),
    autoRollOver: rollsOver === "nothing" ? "N" : "Y",
    rolloverType: { all: "I", principal: "P", nothing: "" }[rollsOver],
    rollOver: termStart(deposit) > deposit.opened ? "true" : "false",
    followType: deposit.onPaper ? "ON" : "OFF",
    email: deposit.email ?? "",
    inviteCode: deposit.inviteCode ?? "",
    refId: deposit.inviteCode ? REFERRER : "",
    isAutoPartialTransfer: plan ? "true" : "false",
    partialCycle: plan?.cycle ?? "",
    partialCycleUnit: plan?.unit ?? "",
    partialDate: plan?.day ?? "",
    partialAmount: plan ? String(plan.amount) : "",
    partialAccountNo: plan?.account ?? "",
    partialAccountType: plan ? findSource(context, plan.account).type : "",
  };
}

/** The name that the bank returns for every referrer, whatever their phone number. */
export const REFERRER = "Đỗ Ngọc Lan";
/** The referrer's branch. It keeps the deposits of the customers they have referred. */
const REFERRER_BRANCH = "027";
/** Returns the branch that keeps a deposit. */
export const branchOf = ({ inviteCode }: Pick<Deposit, "inviteCode">): string => (inviteCode ? REFERRER_BRANCH : BRANCH);

/** Parts of a flexible deposit are withdrawn in multiples of this amount. */
export const PART_STEP = 100_000;

export const unitName = ({ term }: Pick<Deposit, "term">, say: RequestContext["say"]): string =>
  term.unit === "W" ? say("tuần", "week") : say("tháng", "month");

const withCommas = (amount: number): string => amount.toLocaleString("en-US");

const newestFirst = (deposits: Deposit[]) => [...deposits].sort((one, other) => other.opened.getTime() - one.opened.getTime());

const nothingFound = ({ say }: RequestContext) =>
  new Refusal("SAV-0047", say("Không có tài khoản tiết kiệm nào phù hợp.", "No deposit matches your search."));

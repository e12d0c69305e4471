import { formatDatePicker } from "../../../src/core/dates.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { checkFields, parseDay } from "../checks.ts";
import { BRANCH, fileNumberOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { findFund } from "../funds.ts";
import {
  type Deposit,
  depositsOf,
  interestOfTerm,
  interestPaidOut,
  maturityOf,
  principalOf,
  settlementToday,
  startOf,
} from "./deposits.ts";
import { DEMAND_RATE, dayFromToday, sum } from "./interest.ts";

/** The bank's functions that list deposits and return their details. */
export const depositRecords: Handlers<"savQueryListAccountTD" | "savViewSavingDetail"> = {
  savQueryListAccountTD(ask, desk) {
    const hasDays = Boolean(ask.fromOpenDate || ask.toOpenDate);
    const [from, to] = [parseDay(ask.fromOpenDate), parseDay(ask.toOpenDate)];
    checkFields(desk, {
      openDate: !hasDays || from <= to,
      productCode: ask.requestType !== "1" || ask.header.productCode === "SAVINGS_REDEEM",
    });
    const found = latestFirst(depositsOf(desk.store))
      .filter(LISTS[ask.requestType])
      .filter(({ channel }) => !ask.channel || ask.channel.split(",").includes(channel ?? ""))
      .filter(({ opened }) => !hasDays || (opened >= from && opened <= to))
      .slice(0, Number(ask.resultLimit) || undefined);
    if (found.length === 0 && ask.requestType === "0") throw nothingFound(desk);
    return listOf(found, desk, withCommas);
  },

  savViewSavingDetail({ header, coreAccountNo, branchCode, source, channel }, desk) {
    const deposit = findDeposit(desk, coreAccountNo);
    const record = recordOf(deposit, desk);
    checkFields(desk, {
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

/**
 * Returns the answer to a request for a list of deposits. `amount` formats the amounts, as some lists have them ready to be
 * shown.
 */
export function listOf(deposits: Deposit[], desk: Desk, amount: (amount: number) => string = String) {
  const total = sum(deposits.map(principalOf));
  return {
    customerName: desk.store.customer.name,
    coreAccounts: deposits.map((deposit) => ({ ...listedRecord(deposit, desk), tdAmount: amount(principalOf(deposit)) })),
    formattedTotalAmount: withCommas(total),
    totalAmount: total,
  };
}

/** Returns a deposit as a list has it, without one of the fields for the owner's name. */
export const listedRecord = (deposit: Deposit, desk: Desk): DepositRecord => ({
  ...recordOf(deposit, desk),
  fullName: undefined,
});

/** Finds one of the customer's deposits by its number. Refuses the request if there is none. */
export function findDeposit(desk: Desk, number: string): Deposit {
  const deposit = depositsOf(desk.store).find((one) => one.number === number);
  if (deposit) return deposit;
  throw new Refusal("SAV-0009", desk.say("Không tìm thấy tài khoản tiết kiệm.", "There is no such deposit."));
}

/** Returns a deposit as the app gets it. */
export function recordOf(deposit: Deposit, desk: Desk): DepositRecord {
  const { customer } = desk.store;
  const { term, channel, rollsOver, plan, kind, lots } = deposit;
  const principal = principalOf(deposit);
  const rate = String(lots[0]?.rate ?? 0);
  const today = settlementToday(deposit);
  const paidOut = interestPaidOut(deposit);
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
    savingsInterestType: deposit.method,
    savingsClassType: deposit.method,
    accountClass: deposit.accountClass,
    period: String(term.unit === "W" ? term.length * 7 : term.length).padStart(2, "0"),
    unitName: unitName(deposit, desk.say),
    tdAmount: String(principal),
    tdAmountNumber: principal,
    totalAmount: String(principal + interestOfTerm(deposit)),
    interestExpect: String(today.interest),
    totalAmountExpect: String(today.payout),
    accruedInterest: String(deposit.method === "DK" ? 0 : paidOut),
    totalBeforeInterest: String(deposit.method === "DK" ? paidOut : 0),
    totalRegressAmount: String(today.takenBack),
    flexLimitAmount: kind === "LH" ? String(PART_STEP) : "",
    beforeSavingsAmount: String(lots[0]?.amount ?? 0),
    afterSavingsAmount: withCommas(principal),
    amt: rate,
    rate: String(DEMAND_RATE),
    listRate: [{ code: "RATE", value: rate, description: desk.say("Lãi suất của tài khoản", "The account's own rate") }],
    valueRate: rate,
    openDate: formatDatePicker(deposit.opened),
    intStartDate: formatDatePicker(startOf(deposit)),
    endDate: formatDatePicker(maturityOf(deposit)),
    accountingDate: formatDatePicker(dayFromToday()),
    autoRollOver: rollsOver === "nothing" ? "N" : "Y",
    rolloverType: { all: "I", principal: "P", nothing: "" }[rollsOver],
    rollOver: startOf(deposit) > deposit.opened ? "true" : "false",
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
    partialAccountType: plan ? findFund(desk, plan.account).type : "",
  };
}

/** The name of the person who has referred a customer, whatever number was given. */
export const REFERRER = "Đỗ Ngọc Lan";
/** The referrer's branch. It keeps the deposits of the customers they have referred. */
const REFERRER_BRANCH = "027";
/** Returns the branch that keeps a deposit. */
export const branchOf = ({ inviteCode }: Pick<Deposit, "inviteCode">): string => (inviteCode ? REFERRER_BRANCH : BRANCH);

/** A flexible deposit is settled in multiples of this amount. */
export const PART_STEP = 100_000;

export const unitName = ({ term }: Pick<Deposit, "term">, say: Desk["say"]): string =>
  term.unit === "W" ? say("tuần", "week") : say("tháng", "month");

const withCommas = (amount: number): string => amount.toLocaleString("en-US");

const latestFirst = (deposits: Deposit[]) => [...deposits].sort((one, other) => other.opened.getTime() - one.opened.getTime());

const nothingFound = ({ say }: Desk) =>
  new Refusal("SAV-0047", say("Không có tài khoản tiết kiệm nào phù hợp.", "No deposit matches your search."));

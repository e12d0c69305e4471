import { formatDatePicker } from "../../../src/core/dates.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { checkAgreed, dayOf } from "../agreed.ts";
import { BRANCH, fileOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { fundOf } from "../funds.ts";
import {
  type Deposit,
  depositsOf,
  interestOfTerm,
  interestPaidOut,
  maturityOf,
  principalOf,
  settledToday,
  startOf,
} from "./deposits.ts";
import { DEMAND_RATE, dayFromToday, sum } from "./interest.ts";

export const depositRecords: Handlers<"savQueryListAccountTD" | "savViewSavingDetail"> = {
  savQueryListAccountTD(ask, desk) {
    const hasDays = Boolean(ask.fromOpenDate || ask.toOpenDate);
    const [from, to] = [dayOf(ask.fromOpenDate), dayOf(ask.toOpenDate)];
    checkAgreed(desk, {
      openDate: !hasDays || from <= to,
      productCode: ask.requestType !== "1" || ask.header.productCode === "SAVINGS_REDEEM",
    });
    const found = latestFirst(depositsOf(desk.store))
      .filter(LISTS[ask.requestType])
      .filter(({ channel }) => !ask.channel || ask.channel.split(",").includes(channel ?? ""))
      .filter(({ opened }) => !hasDays || (opened >= from && opened <= to))
      .slice(0, Number(ask.resultLimit) || undefined);
    if (found.length === 0 && ask.requestType === "0") throw nothingFound(desk);
    return listOf(found, desk, grouped);
  },

  savViewSavingDetail({ header, coreAccountNo, branchCode, source, channel }, desk) {
    const deposit = depositOf(desk, coreAccountNo);
    const record = recordOf(deposit, desk);
    checkAgreed(desk, {
      branchCode: branchCode === record.branchCode && header.branchCode === branchCode,
      source: source === record.source,
      // Of one that secures an overdraft nobody says it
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

/** The answer of every list of deposits. Some lists have their amounts ready to be shown. */
export function listOf(deposits: Deposit[], desk: Desk, amount: (amount: number) => string = String) {
  const total = sum(deposits.map(principalOf));
  return {
    customerName: desk.store.customer.name,
    coreAccounts: deposits.map((deposit) => ({ ...listedRecord(deposit, desk), tdAmount: amount(principalOf(deposit)) })),
    formattedTotalAmount: grouped(total),
    totalAmount: total,
  };
}

/** In a list the owner goes by another name than in the details. */
export const listedRecord = (deposit: Deposit, desk: Desk): DepositRecord => ({
  ...recordOf(deposit, desk),
  fullName: undefined,
});

export function depositOf(desk: Desk, number: string): Deposit {
  const deposit = depositsOf(desk.store).find((one) => one.number === number);
  if (deposit) return deposit;
  throw new Refusal("SAV-0009", desk.say("Không tìm thấy tài khoản tiết kiệm.", "There is no such deposit."));
}

/** A deposit as the app is told of it. */
export function recordOf(deposit: Deposit, desk: Desk): DepositRecord {
  const { customer } = desk.store;
  const { term, channel, rollsOver, plan, kind, lots } = deposit;
  const principal = principalOf(deposit);
  const rate = String(lots[0]?.rate ?? 0);
  const today = settledToday(deposit);
  const paidOut = interestPaidOut(deposit);
  return {
    accountNo: deposit.number,
    accountOwner: customer.name,
    fullName: customer.name,
    cifNo: fileOf(customer),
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
    flexLimitAmount: kind === "LH" ? String(STEP) : "",
    beforeSavingsAmount: String(lots[0]?.amount ?? 0),
    afterSavingsAmount: grouped(principal),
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
    partialAccountType: plan ? fundOf(desk, plan.account).type : "",
  };
}

/** Who has referred a customer, whatever number was given, and the branch that they belong to: it keeps the deposit. */
export const REFERRER = "Đỗ Ngọc Lan";
const REFERRER_BRANCH = "027";
export const branchOf = ({ inviteCode }: Pick<Deposit, "inviteCode">): string => (inviteCode ? REFERRER_BRANCH : BRANCH);

/** A part of a flexible deposit is a multiple of this. */
export const STEP = 100_000;

export const unitName = ({ term }: Pick<Deposit, "term">, say: Desk["say"]): string =>
  term.unit === "W" ? say("tuần", "week") : say("tháng", "month");

const grouped = (amount: number): string => amount.toLocaleString("en-US");

const latestFirst = (deposits: Deposit[]) => [...deposits].sort((one, other) => other.opened.getTime() - one.opened.getTime());

const nothingFound = ({ say }: Desk) =>
  new Refusal("SAV-0047", say("Không có tài khoản tiết kiệm nào phù hợp.", "No deposit matches your search."));

import { formatDatePicker } from "../../../src/core/dates.ts";
import type { PlannedOverdraft, Purpose, RaisedOverdraft } from "../../../src/credit/overdrafts/limit/functions.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { checkFields, compareFields, isSameRecord, parseAmount, parseDay } from "../checks.ts";
import type { Desk, Handlers } from "../desk.ts";
import { listedRecord } from "../savings/depositRecords.ts";
import { type Deposit, maturityOf, principalOf } from "../savings/deposits.ts";
import { dayFromToday, daysBetween, sum } from "../savings/interest.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, initiate, withSeparateOtpId } from "../transactions.ts";
import { availableLoanOn, maxLoanOn, securitiesOf } from "./loans.ts";
import { findOverdraft, recordOf } from "./overdraftFunctions.ts";
import { type Overdraft, overdraftsOf } from "./overdrafts.ts";

/** How much more interest an overdraft costs than its best deposit earns, in percent a year. */
const ABOVE_DEPOSIT = 1;
/** In days. The customer must agree if a deposit that secures the overdraft ends sooner. */
const SOON = 30;

/** The bank's functions for opening an overdraft and for raising its limit. */
export const newOverdrafts: Handlers<
  | "ovdSuggestion1"
  | "calculateCreateOverDraft"
  | "initCreateOverDraft"
  | "confirmCreateOverDraft"
  | "calculateExtendsOverDraft"
  | "initExtendsOverDraft"
  | "confirmExtendsOverDraft"
> = {
  ovdSuggestion1({ expectAmount, expectEndDate }, desk) {
    const [amount, day] = [parseAmount(expectAmount), parseDay(expectEndDate)];
    checkFields(desk, { expectAmount: amount, expectEndDate: day >= dayFromToday() });
    const fitting = freeDeposits(desk).filter((deposit) => maturityOf(deposit) >= day && availableLoanOn(deposit) >= amount);
    return {
      suggestions: fitting.map((deposit) => {
        const { limit, rate, ends } = termsOf([deposit]);
        return {
          savingsString: deposit.number,
          ovdLimit: String(limit),
          rate: String(rate),
          endDate: formatDatePicker(ends),
          savings: [listedRecord(deposit, desk)],
        };
      }),
    };
  },

  calculateCreateOverDraft({ listAccountSaving }, desk) {
    const deposits = findChosen(listAccountSaving, desk);
    const overdraft = planOverdraft(deposits, desk);
    const answer: PlannedOverdraft = { ...recordOf(overdraft, desk), loanPurposes: purposes(desk) };
    return { ...answer, ...askWhenSoon("SAV-0143", deposits, desk) };
  },

  initCreateOverDraft({ listAccountSaving, ovdAccountNo, loanPurposes }, desk) {
    desk.checkSignature(...listAccountSaving.map(({ accountNo }) => accountNo));
    const deposits = findChosen(listAccountSaving, desk);
    const overdraft = planOverdraft(deposits, desk);
    checkFields(desk, {
      ovdAccountNo: ovdAccountNo === overdraft.accountNo,
      loanPurposes: loanPurposes.every((ticked) => purposes(desk).some((purpose) => isSameRecord(ticked, purpose))),
    });
    const initiated = initiate(desk, otpStatusFor(desk, overdraft.limit), () => {
      pledge(deposits);
      overdraftsOf(desk.store).push(overdraft);
      return recordOf(overdraft, desk);
    });
    return withSeparateOtpId(desk, initiated);
  },

  confirmCreateOverDraft: (ask, desk) => commit(desk, ask),

  calculateExtendsOverDraft({ ovdAccountNo, listAccountSaving }, desk) {
    const deposits = findChosen(listAccountSaving, desk);
    return { ...raisedRecord(findOverdraft(desk, ovdAccountNo), deposits, desk), ...askWhenSoon("SAV-0144", deposits, desk) };
  },

  initExtendsOverDraft(ask, desk) {
    desk.checkSignature(...ask.listAccountSaving.map(({ accountNo }) => accountNo));
    const overdraft = findOverdraft(desk, ask.ovdAccountNo);
    const deposits = findChosen(ask.listAccountSaving, desk);
    const totalSavingAmount = sum(deposits.map(principalOf));
    const { limit, rate, ends } = termsOf(deposits);
    const { ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate } = raisedRecord(overdraft, deposits, desk);
    const said = { totalSavingAmount, ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate };
    checkFields(desk, compareFields(ask, said));
    const initiated = initiate(desk, otpStatusFor(desk, limit), () => {
      pledge(deposits);
      overdraft.limit += limit;
      overdraft.rate = Math.max(rate, overdraft.rate);
      overdraft.ends = laterOf(ends, overdraft.ends);
      overdraft.deposits.push(...deposits.map(({ number }) => number));
      return recordOf(overdraft, desk);
    });
    return withSeparateOtpId(desk, initiated);
  },

  confirmExtendsOverDraft: (ask, desk) => commit(desk, ask),
};

/** Returns the deposits that can secure an overdraft: those that secure nothing yet. */
const freeDeposits = ({ store }: Desk) => securitiesOf(store).filter(({ borrowed }) => borrowed === 0);

/**
 * Finds the deposits whose records the request returns. Refuses it if one is unknown or changed. Amounts may be formatted, as
 * some lists have them.
 */
function findChosen(records: DepositRecord[], desk: Desk): Deposit[] {
  const deposits = records.flatMap(
    (record) => freeDeposits(desk).find((deposit) => isSameRecord(record, listedRecord(deposit, desk), "tdAmount")) ?? [],
  );
  checkFields(desk, { listAccountSaving: deposits.length === records.length });
  return deposits;
}

/** Returns the record of an overdraft as it would be with these deposits added. */
function raisedRecord(overdraft: Overdraft, deposits: Deposit[], desk: Desk): RaisedOverdraft {
  const { limit, rate, ends } = termsOf(deposits);
  return {
    ...recordOf({ ...overdraft, rate: Math.max(rate, overdraft.rate), ends: laterOf(ends, overdraft.ends) }, desk),
    ovdStartDate: formatDatePicker(dayFromToday()),
    ovdLimitExtends: String(limit),
    ovdLimitTotal: String(overdraft.limit + limit),
  };
}

/** Makes a new overdraft on these deposits, without opening it. */
function planOverdraft(deposits: Deposit[], { store }: Desk): Overdraft {
  const { limit, rate, ends } = termsOf(deposits);
  const accountNo = `0600OD00${88 + overdraftsOf(store).length}`;
  return { accountNo, limit, used: 0, rate, opened: dayFromToday(), ends, deposits: deposits.map(({ number }) => number) };
}

/**
 * Returns the terms of an overdraft: it lasts as long as the last of its deposits, and costs a little more than the best of them
 * earns.
 */
function termsOf(deposits: Deposit[]) {
  const rates = deposits.map(({ lots }) => lots[0]?.rate ?? 0);
  return {
    limit: sum(deposits.map(availableLoanOn)),
    rate: Math.round((Math.max(...rates) + ABOVE_DEPOSIT) * 10) / 10,
    ends: deposits.map(maturityOf).reduce(laterOf),
  };
}

const laterOf = (one: Date, other: Date) => (one > other ? one : other);

/** Records that deposits secure an overdraft: nothing more can be borrowed on them. */
function pledge(deposits: Deposit[]): void {
  for (const deposit of deposits) deposit.borrowed = maxLoanOn(deposit);
}

/** Adds a question to an answer if one of the deposits ends soon. */
function askWhenSoon(resultCode: string, deposits: Deposit[], { say }: Desk) {
  if (!deposits.some((deposit) => daysBetween(dayFromToday(), maturityOf(deposit)) < SOON)) return {};
  const resultDesc = say(
    "Có khoản tiết kiệm sắp đến hạn. Quý khách có muốn tiếp tục?",
    "One of the deposits ends soon. Do you want to go on?",
  );
  return { resultCode, resultDesc };
}

const purposes = ({ say }: Desk): Purpose[] => [
  { name: say("Tiêu dùng cá nhân", "Personal spending"), isCheck: "1" },
  { name: say("Mua sắm đồ dùng gia đình", "Household goods"), isCheck: "0" },
  { name: say("Học tập", "Education"), isCheck: "0" },
];

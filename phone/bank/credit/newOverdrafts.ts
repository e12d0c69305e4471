import { formatDatePicker } from "../../../src/core/dates.ts";
import type { PlannedOverdraft, Purpose, RaisedOverdraft } from "../../../src/credit/overdrafts/limit/functions.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { amountOf, checkAgreed, dayOf, isWhole, repeats } from "../agreed.ts";
import type { Desk, Handlers } from "../desk.ts";
import { listedRecord } from "../savings/depositRecords.ts";
import { type Deposit, maturityOf, principalOf } from "../savings/deposits.ts";
import { dayFromToday, daysBetween, sum } from "../savings/interest.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate, withOwnId } from "../transactions.ts";
import { leftOn, mostOn, securitiesOf } from "./loans.ts";
import { overdraftOf, recordOf } from "./overdraftFunctions.ts";
import { type Overdraft, overdraftsOf } from "./overdrafts.ts";

/** Percent a year above the best deposit's interest. */
const ABOVE_DEPOSIT = 1;
/** Whoever secures an overdraft with a deposit that ends before that has to agree to it. */
const SOON = 30;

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
    const [amount, day] = [amountOf(expectAmount), dayOf(expectEndDate)];
    checkAgreed(desk, { expectAmount: amount, expectEndDate: day >= dayFromToday() });
    const fitting = free(desk).filter((deposit) => maturityOf(deposit) >= day && leftOn(deposit) >= amount);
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
    const deposits = chosen(listAccountSaving, desk);
    const overdraft = plan(deposits, desk);
    const answer: PlannedOverdraft = { ...recordOf(overdraft, desk), loanPurposes: purposes(desk) };
    return { ...answer, ...askWhenSoon("SAV-0143", deposits, desk) };
  },

  initCreateOverDraft({ listAccountSaving, ovdAccountNo, loanPurposes }, desk) {
    desk.checkSignature(...listAccountSaving.map(({ accountNo }) => accountNo));
    const deposits = chosen(listAccountSaving, desk);
    const overdraft = plan(deposits, desk);
    checkAgreed(desk, {
      ovdAccountNo: ovdAccountNo === overdraft.accountNo,
      loanPurposes: loanPurposes.every((ticked) => purposes(desk).some((purpose) => isWhole(ticked, purpose))),
    });
    const initiated = initiate(desk, codeFor(desk, overdraft.limit), () => {
      pledge(deposits);
      overdraftsOf(desk.store).push(overdraft);
      return recordOf(overdraft, desk);
    });
    return withOwnId(desk, initiated);
  },

  confirmCreateOverDraft: (ask, desk) => commit(desk, ask),

  calculateExtendsOverDraft({ ovdAccountNo, listAccountSaving }, desk) {
    const deposits = chosen(listAccountSaving, desk);
    return { ...raisedRecord(overdraftOf(desk, ovdAccountNo), deposits, desk), ...askWhenSoon("SAV-0144", deposits, desk) };
  },

  initExtendsOverDraft(ask, desk) {
    desk.checkSignature(...ask.listAccountSaving.map(({ accountNo }) => accountNo));
    const overdraft = overdraftOf(desk, ask.ovdAccountNo);
    const deposits = chosen(ask.listAccountSaving, desk);
    const totalSavingAmount = sum(deposits.map(principalOf));
    const { limit, rate, ends } = termsOf(deposits);
    const { ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate } = raisedRecord(overdraft, deposits, desk);
    const said = { totalSavingAmount, ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate };
    checkAgreed(desk, repeats(ask, said));
    const initiated = initiate(desk, codeFor(desk, limit), () => {
      pledge(deposits);
      overdraft.limit += limit;
      overdraft.rate = Math.max(rate, overdraft.rate);
      overdraft.ends = later(ends, overdraft.ends);
      overdraft.deposits.push(...deposits.map(({ number }) => number));
      return recordOf(overdraft, desk);
    });
    return withOwnId(desk, initiated);
  },

  confirmExtendsOverDraft: (ask, desk) => commit(desk, ask),
};

/** Nothing may have been borrowed on what secures an overdraft. */
const free = ({ store }: Desk) => securitiesOf(store).filter(({ borrowed }) => borrowed === 0);

/** The deposits whose records come back. Some lists have their amounts ready to be shown. */
function chosen(records: DepositRecord[], desk: Desk): Deposit[] {
  const deposits = records.flatMap(
    (record) => free(desk).find((deposit) => isWhole(record, listedRecord(deposit, desk), "tdAmount")) ?? [],
  );
  checkAgreed(desk, { listAccountSaving: deposits.length === records.length });
  return deposits;
}

/** An overdraft as it would be with these deposits. */
function raisedRecord(overdraft: Overdraft, deposits: Deposit[], desk: Desk): RaisedOverdraft {
  const { limit, rate, ends } = termsOf(deposits);
  return {
    ...recordOf({ ...overdraft, rate: Math.max(rate, overdraft.rate), ends: later(ends, overdraft.ends) }, desk),
    ovdStartDate: formatDatePicker(dayFromToday()),
    ovdLimitExtends: String(limit),
    ovdLimitTotal: String(overdraft.limit + limit),
  };
}

function plan(deposits: Deposit[], { store }: Desk): Overdraft {
  const { limit, rate, ends } = termsOf(deposits);
  const accountNo = `0600OD00${88 + overdraftsOf(store).length}`;
  return { accountNo, limit, used: 0, rate, opened: dayFromToday(), ends, deposits: deposits.map(({ number }) => number) };
}

/** The overdraft lasts as long as the last of its deposits, and costs a little more than the best of them earns. */
function termsOf(deposits: Deposit[]) {
  const rates = deposits.map(({ lots }) => lots[0]?.rate ?? 0);
  return {
    limit: sum(deposits.map(leftOn)),
    rate: Math.round((Math.max(...rates) + ABOVE_DEPOSIT) * 10) / 10,
    ends: deposits.map(maturityOf).reduce(later),
  };
}

const later = (one: Date, other: Date) => (one > other ? one : other);

function pledge(deposits: Deposit[]): void {
  for (const deposit of deposits) deposit.borrowed = mostOn(deposit);
}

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

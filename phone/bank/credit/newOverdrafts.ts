import { formatDay } from "../../../src/core/dates.ts";
import type { PlannedOverdraft, Purpose, RaisedOverdraft } from "../../../src/credit/overdrafts/limit/functions.ts";
import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { checkFields, compareFields, isSameRecord, parseAmount, parseDay } from "../checks.ts";
import type { Handlers, RequestContext } from "../context.ts";
import { makeListedRecord } from "../savings/depositRecords.ts";
import { type Deposit, maturityDate, principalOf } from "../savings/deposits.ts";
import { dayFromToday, daysBetween, sum } from "../savings/interest.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, openTransaction, withSeparateOtpId } from "../transactions.ts";
import { availableLoanOn, maxLoanOn, securitiesOf } from "./loans.ts";
import { findOverdraft, recordOf } from "./overdraftFunctions.ts";
import { type Overdraft, overdraftsOf } from "./overdrafts.ts";

/** How much more interest an overdraft costs than the deposit with the highest rate earns, in percent a year. */
const RATE_ABOVE_DEPOSIT = 1;
/** The customer must agree if a deposit that secures the overdraft ends within so many days. */
const SOON_DAYS = 30;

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
  ovdSuggestion1({ expectAmount, expectEndDate }, context) {
    const [amount, day] = [parseAmount(expectAmount), parseDay(expectEndDate)];
    checkFields(context, { expectAmount: amount, expectEndDate: day >= dayFromToday() });
    const fitting = freeDeposits(context).filter((deposit) => maturityDate(deposit) >= day && availableLoanOn(deposit) >= amount);
    return {
      suggestions: fitting.map((deposit) => {
        const { limit, rate, ends } = termsOf([deposit]);
        return {
          savingsString: deposit.number,
          ovdLimit: String(limit),
          rate: String(rate),
          endDate: formatDay(ends),
          savings: [makeListedRecord(deposit, context)],
        };
      }),
    };
  },

  calculateCreateOverDraft({ listAccountSaving }, context) {
    const deposits = findChosen(listAccountSaving, context);
    const overdraft = planOverdraft(deposits, context);
    const answer: PlannedOverdraft = { ...recordOf(overdraft, context), loanPurposes: purposes(context) };
    return { ...answer, ...askWhenSoon("SAV-0143", deposits, context) };
  },

  initCreateOverDraft({ listAccountSaving, ovdAccountNo, loanPurposes }, context) {
    context.checkSignature(...listAccountSaving.map(({ accountNo }) => accountNo));
    const deposits = findChosen(listAccountSaving, context);
    const overdraft = planOverdraft(deposits, context);
    checkFields(context, {
      ovdAccountNo: ovdAccountNo === overdraft.accountNo,
      loanPurposes: loanPurposes.every((ticked) => purposes(context).some((purpose) => isSameRecord(ticked, purpose))),
    });
    const initiated = openTransaction(context, otpStatusFor(context, overdraft.limit), () => {
      pledge(deposits);
      overdraftsOf(context.store).push(overdraft);
      return recordOf(overdraft, context);
    });
    return withSeparateOtpId(context, initiated);
  },

  confirmCreateOverDraft: (request, context) => commit(context, request),

  calculateExtendsOverDraft({ ovdAccountNo, listAccountSaving }, context) {
    const deposits = findChosen(listAccountSaving, context);
    return {
      ...raisedRecord(findOverdraft(context, ovdAccountNo), deposits, context),
      ...askWhenSoon("SAV-0144", deposits, context),
    };
  },

  initExtendsOverDraft(request, context) {
    context.checkSignature(...request.listAccountSaving.map(({ accountNo }) => accountNo));
    const overdraft = findOverdraft(context, request.ovdAccountNo);
    const deposits = findChosen(request.listAccountSaving, context);
    const totalSavingAmount = sum(deposits.map(principalOf));
    const { limit, rate, ends } = termsOf(deposits);
    const { ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate } = raisedRecord(overdraft, deposits, context);
    const expected = { totalSavingAmount, ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdEndDate };
    checkFields(context, compareFields(request, expected));
    const initiated = openTransaction(context, otpStatusFor(context, limit), () => {
      pledge(deposits);
      overdraft.limit += limit;
      overdraft.rate = Math.max(rate, overdraft.rate);
      overdraft.ends = laterOf(ends, overdraft.ends);
      overdraft.deposits.push(...deposits.map(({ number }) => number));
      return recordOf(overdraft, context);
    });
    return withSeparateOtpId(context, initiated);
  },

  confirmExtendsOverDraft: (request, context) => commit(context, request),
};

/** Returns the deposits that can secure an overdraft: those that secure nothing yet. */
const freeDeposits = ({ store }: RequestContext) => securitiesOf(store).filter(({ borrowed }) => borrowed === 0);

/** Finds the deposits whose records are in the request. Refuses it if one is unknown or changed, except in the format of its amount. */
function findChosen(records: DepositRecord[], context: RequestContext): Deposit[] {
  const deposits = records.flatMap(
    (record) =>
      freeDeposits(context).find((deposit) => isSameRecord(record, makeListedRecord(deposit, context), "tdAmount")) ?? [],
  );
  checkFields(context, { listAccountSaving: deposits.length === records.length });
  return deposits;
}

/** Returns the record of an overdraft as it will be when these deposits secure it too. */
function raisedRecord(overdraft: Overdraft, deposits: Deposit[], context: RequestContext): RaisedOverdraft {
  const { limit, rate, ends } = termsOf(deposits);
  return {
    ...recordOf({ ...overdraft, rate: Math.max(rate, overdraft.rate), ends: laterOf(ends, overdraft.ends) }, context),
    ovdStartDate: formatDay(dayFromToday()),
    ovdLimitExtends: String(limit),
    ovdLimitTotal: String(overdraft.limit + limit),
  };
}

/** Returns a new overdraft on these deposits, without opening it. */
function planOverdraft(deposits: Deposit[], { store }: RequestContext): Overdraft {
  const { limit, rate, ends } = termsOf(deposits);
  const accountNo = `0600OD00${88 + overdraftsOf(store).length}`;
  return { accountNo, limit, used: 0, rate, opened: dayFromToday(), ends, deposits: deposits.map(({ number }) => number) };
}

/** Returns limit, rate and last day of an overdraft on these deposits. It ends with the last of them. */
function termsOf(deposits: Deposit[]) {
  const rates = deposits.map(({ lots }) => lots[0]?.rate ?? 0);
  return {
    limit: sum(deposits.map(availableLoanOn)),
    rate: Math.round((Math.max(...rates) + RATE_ABOVE_DEPOSIT) * 10) / 10,
    ends: deposits.map(maturityDate).reduce(laterOf),
  };
}

const laterOf = (a: Date, b: Date) => (a > b ? a : b);

/** Records that these deposits secure an overdraft, so that nothing more can be borrowed on them. */
function pledge(deposits: Deposit[]): void {
  for (const deposit of deposits) deposit.borrowed = maxLoanOn(deposit);
}

/** Returns the fields that turn an answer into a question, if one of the deposits ends soon. */
function askWhenSoon(resultCode: string, deposits: Deposit[], { say }: RequestContext) {
  if (!deposits.some((deposit) => daysBetween(dayFromToday(), maturityDate(deposit)) < SOON_DAYS)) return {};
  const resultDesc = say(
    "Có khoản tiết kiệm sắp đến hạn. Quý khách có muốn tiếp tục?",
    "One of the deposits ends soon. Do you want to go on?",
  );
  return { resultCode, resultDesc };
}

const purposes = ({ say }: RequestContext): Purpose[] => [
  { name: say("Tiêu dùng cá nhân", "Personal spending"), isCheck: "1" },
  { name: say("Mua sắm đồ dùng gia đình", "Household goods"), isCheck: "0" },
  { name: say("Học tập", "Education"), isCheck: "0" },
];

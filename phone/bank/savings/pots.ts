import { countMonths, formatDay } from "../../../src/core/dates.ts";
import type { Movement } from "../../../src/savings/pots/functions.ts";
import { checkFields, isSameRecord, isSourceValid, parseAmount, parseDay } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { makeIdentity } from "../customerFiles.ts";
import { checkBalance, debit } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, openTransaction } from "../transactions.ts";
import { findDeposit, makeDepositList, makeDepositRecord, makeListedRecord } from "./depositRecords.ts";
import { type Deposit, depositsOf, maturityDate } from "./deposits.ts";
import { dayFromToday, daysBetween } from "./interest.ts";
import { readPlan } from "./plans.ts";
import { MINIMUM, TERM_OFFERS } from "./rates.ts";

/** The bank's functions for savings pots, to which the customer adds money by hand or by regular transfers. */
export const pots: Handlers<
  | "savQuerySavingsForTopup"
  | "savViewSavingsForTopup"
  | "savInitTopupSavingsPart"
  | "savTopupSavingsPart"
  | "savQuerySavingsPart"
  | "savQueryTransferPart"
  | "savGetInfoDatePartial"
  | "savUpdateTransferPart"
> = {
  savQuerySavingsForTopup(_, context) {
    if (potsOf(context).length > 0) return listPots(context);
    throw new Refusal("SAV-0052", context.say("Quý khách chưa có tài khoản tiết kiệm gửi góp.", "You have no savings book yet."));
  },

  savViewSavingsForTopup({ coreAccountNo, channel, cifNo, customerNo }, context) {
    const pot = recordForTopUp(findDeposit(context, coreAccountNo), context);
    checkFields(context, {
      channel: channel === pot.channel,
      cifNo: cifNo === pot.cifNo,
      customerNo: customerNo === makeIdentity(context.store.customer).customerNo,
    });
    return { coreAccounts: [pot] };
  },

  savInitTopupSavingsPart({ savCoreAccount, transAccountNo, amount, description }, context) {
    const number = savCoreAccount.accountNo ?? "";
    context.checkSignature(number, transAccountNo, amount);
    const expected = recordForTopUp(findDeposit(context, number), context);
    checkFields(context, {
      savCoreAccount: isSameRecord(savCoreAccount, expected),
      description: description === expected.listRate[0]?.description,
      transAccountNo: isSourceValid(context, transAccountNo),
      amount: parseAmount(amount) >= MINIMUM.pot,
    });
    checkBalance(context, transAccountNo, Number(amount));
    return openTransaction(context, otpStatusFor(context, Number(amount)), () => {
      const pot = findDeposit(context, number);
      debit(context, transAccountNo, Number(amount));
      pot.lots.push({ amount: Number(amount), since: dayFromToday(), rate: rateToday(pot) });
      return {};
    });
  },

  savTopupSavingsPart: (request, context) => commit(context, request),

  savQuerySavingsPart: (_, context) => listPots(context),

  savQueryTransferPart({ coreAccountNo, cifNo, coreAccount, fromDate, toDate }, context) {
    const pot = findDeposit(context, coreAccountNo);
    const expected = makeListedRecord(pot, context);
    const [from, to] = [parseDay(fromDate), parseDay(toDate)];
    checkFields(context, {
      fromDate: from <= to && countMonths(from, to) <= MAX_MONTHS,
      cifNo: cifNo === expected.cifNo,
      coreAccount: isSameRecord(coreAccount, expected),
    });
    const movements = pot.lots.map(({ since, amount, rate }, i): Movement & { since: Date } => ({
      since,
      transferDate: formatDay(since),
      transType: i === 0 ? "MTK" : "GGV",
      amount: String(amount),
      rate: String(rate),
    }));
    const found = movements.filter(({ since }) => since >= from && since <= to);
    return { transferSavingsPart: found.map(({ since, ...movement }) => movement) };
  },

  savGetInfoDatePartial: () => ({ dayOfWeek: "FRI", dayOfMonth: "15" }),

  savUpdateTransferPart(request, context) {
    const { coreAccount, updateType, amount, transAccountNo } = request;
    const pot = findDeposit(context, coreAccount.accountNo ?? "");
    const isCancelled = updateType === "3";
    checkFields(context, {
      updateType: (updateType === "1") === !pot.plan,
      coreAccount: isSameRecord(
        coreAccount,
        makeListedRecord(pot, context),
        "isAutoPartialTransfer",
        "partialAccountType",
        ...PLAN_FIELDS,
      ),
      transAccountNo: isSourceValid(context, transAccountNo) && request.transAcccountNo === transAccountNo,
      isAutoPartialTransfer: coreAccount.isAutoPartialTransfer === !isCancelled,
      amount: String(amount) === (isCancelled ? "0" : coreAccount.partialAmount),
      partialAccountNo: isCancelled || coreAccount.partialAccountNo === transAccountNo,
      plan: !isCancelled || PLAN_FIELDS.every((name) => coreAccount[name] === ""),
    });
    pot.plan = isCancelled ? undefined : readPlan(coreAccount, pot.term, context);
    const { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } = makeDepositRecord(pot, context);
    return { coreAccount: { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } };
  },
};

/** The most months that a history can cover. */
const MAX_MONTHS = 6;

const PLAN_FIELDS = ["partialAmount", "partialAccountNo", "partialCycle", "partialCycleUnit", "partialDate"] as const;

/** Returns the record of a savings pot with the rate for money that is added today. */
function recordForTopUp(pot: Deposit, context: RequestContext) {
  const description = context.say("Lãi suất của khoản gửi thêm", "Rate of what is added today");
  return { ...makeDepositRecord(pot, context), listRate: [{ code: "RATE", value: String(rateToday(pot)), description }] };
}

const potsOf = ({ store }: RequestContext) => depositsOf(store).filter(({ kind }) => kind === "GG");

const listPots = (context: RequestContext) => ({ ...makeDepositList(potsOf(context), context), refId: String(MINIMUM.pot) });

/** Returns the rate, in percent a year, for money that is added to a pot today. It is lower near the end of the pot's term. */
function rateToday(pot: Deposit): number {
  const days = daysBetween(dayFromToday(), maturityDate(pot));
  const rateFor = (months: number) =>
    TERM_OFFERS.find(({ interestPayment, term }) => interestPayment === "CK" && term.unit === "M" && term.length === months)
      ?.rate ?? 0;
  if (days < 93) return rateFor(1);
  return days < 185 ? rateFor(3) : (pot.lots[0]?.rate ?? 0);
}

import { formatDatePicker, monthDiff } from "../../../src/core/dates.ts";
import type { Movement } from "../../../src/savings/pots/functions.ts";
import { checkFields, isSameRecord, isSource, parseAmount, parseDay } from "../checks.ts";
import { identityOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { checkFunds, debit } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { findDeposit, listedRecord, listOf, recordOf } from "./depositRecords.ts";
import { type Deposit, depositsOf, maturityOf } from "./deposits.ts";
import { dayFromToday, daysBetween } from "./interest.ts";
import { readPlan } from "./plans.ts";
import { LEAST, TERM_OFFERS } from "./rates.ts";

/** The bank's functions for pots, which are deposits that money is added to, by hand or by a plan. */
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
  savQuerySavingsForTopup(_, desk) {
    if (potsOf(desk).length > 0) return listPots(desk);
    throw new Refusal("SAV-0052", desk.say("Quý khách chưa có tài khoản tiết kiệm gửi góp.", "You have no savings book yet."));
  },

  savViewSavingsForTopup({ coreAccountNo, channel, cifNo, customerNo }, desk) {
    const pot = recordForTopUp(findDeposit(desk, coreAccountNo), desk);
    checkFields(desk, {
      channel: channel === pot.channel,
      cifNo: cifNo === pot.cifNo,
      customerNo: customerNo === identityOf(desk.store.customer).customerNo,
    });
    return { coreAccounts: [pot] };
  },

  savInitTopupSavingsPart({ savCoreAccount, transAccountNo, amount, description }, desk) {
    const number = savCoreAccount.accountNo ?? "";
    desk.checkSignature(number, transAccountNo, amount);
    const given = recordForTopUp(findDeposit(desk, number), desk);
    checkFields(desk, {
      savCoreAccount: isSameRecord(savCoreAccount, given),
      description: description === given.listRate[0]?.description,
      transAccountNo: isSource(desk, transAccountNo),
      amount: parseAmount(amount) >= LEAST.pot,
    });
    checkFunds(desk, transAccountNo, Number(amount));
    return initiate(desk, otpStatusFor(desk, Number(amount)), () => {
      const pot = findDeposit(desk, number);
      debit(desk, transAccountNo, Number(amount));
      pot.lots.push({ amount: Number(amount), since: dayFromToday(), rate: rateToday(pot) });
      return {};
    });
  },

  savTopupSavingsPart: (ask, desk) => commit(desk, ask),

  savQuerySavingsPart: (_, desk) => listPots(desk),

  savQueryTransferPart({ coreAccountNo, cifNo, coreAccount, fromDate, toDate }, desk) {
    const pot = findDeposit(desk, coreAccountNo);
    const given = listedRecord(pot, desk);
    const [from, to] = [parseDay(fromDate), parseDay(toDate)];
    checkFields(desk, {
      fromDate: from <= to && monthDiff(from, to) <= MOST_MONTHS,
      cifNo: cifNo === given.cifNo,
      coreAccount: isSameRecord(coreAccount, given),
    });
    const movements = pot.lots.map(({ since, amount, rate }, i): Movement & { since: Date } => ({
      since,
      transferDate: formatDatePicker(since),
      transType: i === 0 ? "MTK" : "GGV",
      amount: String(amount),
      rate: String(rate),
    }));
    const found = movements.filter(({ since }) => since >= from && since <= to);
    return { transferSavingsPart: found.map(({ since, ...movement }) => movement) };
  },

  savGetInfoDatePartial: () => ({ dayOfWeek: "FRI", dayOfMonth: "15" }),

  savUpdateTransferPart(ask, desk) {
    const { coreAccount, updateType, amount, transAccountNo } = ask;
    const pot = findDeposit(desk, coreAccount.accountNo ?? "");
    const isCancelled = updateType === "3";
    checkFields(desk, {
      updateType: (updateType === "1") === !pot.plan,
      coreAccount: isSameRecord(coreAccount, listedRecord(pot, desk), "isAutoPartialTransfer", "partialAccountType", ...PLAN),
      transAccountNo: isSource(desk, transAccountNo) && ask.transAcccountNo === transAccountNo,
      isAutoPartialTransfer: coreAccount.isAutoPartialTransfer === !isCancelled,
      amount: String(amount) === (isCancelled ? "0" : coreAccount.partialAmount),
      partialAccountNo: isCancelled || coreAccount.partialAccountNo === transAccountNo,
      plan: !isCancelled || PLAN.every((name) => coreAccount[name] === ""),
    });
    pot.plan = isCancelled ? undefined : readPlan(coreAccount, pot.term, desk);
    const { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } = recordOf(pot, desk);
    return { coreAccount: { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } };
  },
};

/** A history covers so many months at most. */
const MOST_MONTHS = 6;

const PLAN = ["partialAmount", "partialAccountNo", "partialCycle", "partialCycleUnit", "partialDate"] as const;

/** Returns the record of a pot that money is to be added to, with the interest for that money. */
function recordForTopUp(pot: Deposit, desk: Desk) {
  const description = desk.say("Lãi suất của khoản gửi thêm", "Rate of what is added today");
  return { ...recordOf(pot, desk), listRate: [{ code: "RATE", value: String(rateToday(pot)), description }] };
}

const potsOf = ({ store }: Desk) => depositsOf(store).filter(({ kind }) => kind === "GG");

const listPots = (desk: Desk) => ({ ...listOf(potsOf(desk), desk), refId: String(LEAST.pot) });

/**
 * Returns the interest for money that is added today, in percent a year. Near the end of the pot's term it is that of a shorter
 * one.
 */
function rateToday(pot: Deposit): number {
  const days = daysBetween(dayFromToday(), maturityOf(pot));
  const rateFor = (months: number) =>
    TERM_OFFERS.find(({ method, term }) => method === "CK" && term.unit === "M" && term.length === months)?.rate ?? 0;
  if (days < 93) return rateFor(1);
  return days < 185 ? rateFor(3) : (pot.lots[0]?.rate ?? 0);
}

import { formatDatePicker, monthDiff } from "../../../src/core/dates.ts";
import type { Movement } from "../../../src/savings/pots/functions.ts";
import { amountOf, checkAgreed, dayOf, isSource, isWhole } from "../agreed.ts";
import { identityOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { debit, mustHold } from "../funds.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { depositOf, listedRecord, listOf, recordOf } from "./depositRecords.ts";
import { type Deposit, depositsOf, maturityOf } from "./deposits.ts";
import { dayFromToday, daysBetween } from "./interest.ts";
import { planOf } from "./plans.ts";
import { LEAST, TERM_OFFERS } from "./rates.ts";

/** Pots: deposits that money is added to, by hand or by a plan. */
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
    if (potsOf(desk).length > 0) return listed(desk);
    throw new Refusal("SAV-0052", desk.say("Quý khách chưa có tài khoản tiết kiệm gửi góp.", "You have no savings book yet."));
  },

  savViewSavingsForTopup({ coreAccountNo, channel, cifNo, customerNo }, desk) {
    const pot = toppedUp(depositOf(desk, coreAccountNo), desk);
    checkAgreed(desk, {
      channel: channel === pot.channel,
      cifNo: cifNo === pot.cifNo,
      customerNo: customerNo === identityOf(desk.store.customer).customerNo,
    });
    return { coreAccounts: [pot] };
  },

  savInitTopupSavingsPart({ savCoreAccount, transAccountNo, amount, description }, desk) {
    const number = savCoreAccount.accountNo ?? "";
    desk.checkSignature(number, transAccountNo, amount);
    const given = toppedUp(depositOf(desk, number), desk);
    checkAgreed(desk, {
      savCoreAccount: isWhole(savCoreAccount, given),
      description: description === given.listRate[0]?.description,
      transAccountNo: isSource(desk, transAccountNo),
      amount: amountOf(amount) >= LEAST.pot,
    });
    mustHold(desk, transAccountNo, Number(amount));
    return initiate(desk, codeFor(desk, Number(amount)), () => {
      const pot = depositOf(desk, number);
      debit(desk, transAccountNo, Number(amount));
      pot.lots.push({ amount: Number(amount), since: dayFromToday(), rate: rateToday(pot) });
      return {};
    });
  },

  savTopupSavingsPart: (ask, desk) => commit(desk, ask),

  savQuerySavingsPart: (_, desk) => listed(desk),

  savQueryTransferPart({ coreAccountNo, cifNo, coreAccount, fromDate, toDate }, desk) {
    const pot = depositOf(desk, coreAccountNo);
    const given = listedRecord(pot, desk);
    const [from, to] = [dayOf(fromDate), dayOf(toDate)];
    checkAgreed(desk, {
      fromDate: from <= to && monthDiff(from, to) <= MOST_MONTHS,
      cifNo: cifNo === given.cifNo,
      coreAccount: isWhole(coreAccount, given),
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
    const pot = depositOf(desk, coreAccount.accountNo ?? "");
    const isCancelled = updateType === "3";
    checkAgreed(desk, {
      updateType: (updateType === "1") === !pot.plan,
      coreAccount: isWhole(coreAccount, listedRecord(pot, desk), "isAutoPartialTransfer", "partialAccountType", ...PLAN),
      transAccountNo: isSource(desk, transAccountNo) && ask.transAcccountNo === transAccountNo,
      isAutoPartialTransfer: coreAccount.isAutoPartialTransfer === !isCancelled,
      amount: String(amount) === (isCancelled ? "0" : coreAccount.partialAmount),
      partialAccountNo: isCancelled || coreAccount.partialAccountNo === transAccountNo,
      plan: !isCancelled || PLAN.every((name) => coreAccount[name] === ""),
    });
    pot.plan = isCancelled ? undefined : planOf(coreAccount, pot.term, desk);
    const { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } = recordOf(pot, desk);
    return { coreAccount: { accountNo, tdAmount, unitName, period, valueRate, openDate, endDate } };
  },
};

/** A history goes over so many months at most. */
const MOST_MONTHS = 6;

const PLAN = ["partialAmount", "partialAccountNo", "partialCycle", "partialCycleUnit", "partialDate"] as const;

/** A pot that money is about to be added to, with the rate of that. */
function toppedUp(pot: Deposit, desk: Desk) {
  const description = desk.say("Lãi suất của khoản gửi thêm", "Rate of what is added today");
  return { ...recordOf(pot, desk), listRate: [{ code: "RATE", value: String(rateToday(pot)), description }] };
}

const potsOf = ({ store }: Desk) => depositsOf(store).filter(({ kind }) => kind === "GG");

const listed = (desk: Desk) => ({ ...listOf(potsOf(desk), desk), refId: String(LEAST.pot) });

/** What is added late earns what a short term does. */
function rateToday(pot: Deposit): number {
  const days = daysBetween(dayFromToday(), maturityOf(pot));
  const rateFor = (months: number) =>
    TERM_OFFERS.find(({ method, term }) => method === "CK" && term.unit === "M" && term.length === months)?.rate ?? 0;
  if (days < 93) return rateFor(1);
  return days < 185 ? rateFor(3) : (pot.lots[0]?.rate ?? 0);
}

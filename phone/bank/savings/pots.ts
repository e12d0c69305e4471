import { formatDatePicker, stringToDate } from "../../../src/core/dates.ts";
import type { Movement } from "../../../src/savings/pots/functions.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { debit, mustHold } from "../funds.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { depositOf, listOf, recordOf } from "./depositRecords.ts";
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

  savViewSavingsForTopup({ coreAccountNo }, desk) {
    const pot = depositOf(desk, coreAccountNo);
    const description = desk.say("Lãi suất của khoản gửi thêm", "Rate of what is added today");
    return {
      coreAccounts: [{ ...recordOf(pot, desk), listRate: [{ code: "RATE", value: String(rateToday(pot)), description }] }],
    };
  },

  savInitTopupSavingsPart({ savCoreAccount, transAccountNo, amount }, desk) {
    const number = savCoreAccount.accountNo ?? "";
    desk.checkSignature(number, transAccountNo, amount);
    depositOf(desk, number);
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

  savQueryTransferPart({ coreAccountNo, fromDate, toDate }, desk) {
    const [from, to] = [fromDate, toDate].map((day) => Number(stringToDate(day, "dd/MM/yyyy", "/")));
    const lots = depositOf(desk, coreAccountNo).lots.map((lot, i): Movement & { at: number } => ({
      at: lot.since.getTime(),
      transferDate: formatDatePicker(lot.since),
      transType: i === 0 ? "MTK" : "GGV",
      amount: String(lot.amount),
      rate: String(lot.rate),
    }));
    const found = lots.filter(({ at }) => at >= (from ?? 0) && at <= (to ?? 0));
    return { transferSavingsPart: found.map(({ at, ...movement }) => movement) };
  },

  savGetInfoDatePartial: () => ({ dayOfWeek: "FRI", dayOfMonth: "15" }),

  savUpdateTransferPart({ coreAccount, updateType }, desk) {
    const pot = depositOf(desk, coreAccount.accountNo ?? "");
    pot.plan = updateType === "3" ? undefined : planOf(coreAccount, pot.term, desk);
    return { coreAccount: recordOf(pot, desk) };
  },
};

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

import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { perCustomer } from "../store.ts";

/** An overdraft of a customer, which deposits can secure. */
export interface Overdraft {
  accountNo: string;
  limit: number;
  /** The amount that is drawn and not repaid. */
  used: number;
  /** The interest, in percent a year. */
  rate: number;
  opened: Date;
  ends: Date;
  /** The numbers of the deposits that secure it. */
  deposits: string[];
}

/** Returns a customer's overdrafts. Functions that open, draw or repay change these records. */
export const overdraftsOf = perCustomer<Overdraft[]>(({ customer }) => FIRST_OVERDRAFTS[customer.userName]?.() ?? []);

export const availableOn = ({ limit, used }: Overdraft): number => limit - used;
export const totalUsed = (overdrafts: Overdraft[]): number => sum(overdrafts.map(({ used }) => used));

/** Returns what the customer will owe when the overdraft ends, with interest, if they neither draw nor repay. */
export const owedAtEnd = ({ used, rate, ends }: Overdraft): number =>
  used + interestOn({ amount: used, since: dayFromToday(), rate }, ends);

const FIRST_OVERDRAFTS: Record<string, (() => Overdraft[]) | undefined> = {
  "0912345678": () => [
    {
      accountNo: "0600OD0088",
      limit: 100_000_000,
      used: 35_000_000,
      rate: 9.2,
      opened: dayFromToday(-178),
      ends: dayFromToday(187),
      deposits: ["060012346689"],
    },
    // This one has neither a deposit nor a rate, and isn't used yet
    {
      accountNo: "0600OD0089",
      limit: 5_000_000,
      used: 0,
      rate: 0,
      opened: dayFromToday(-9),
      ends: dayFromToday(356),
      deposits: [],
    },
  ],
};

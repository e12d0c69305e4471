import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { perCustomer } from "../store.ts";

/** An overdraft of a customer. */
export interface Overdraft {
  accountNo: string;
  limit: number;
  /** The amount that is drawn and not repaid. */
  used: number;
  /** The interest, in percent a year. */
  rate: number;
  opened: Date;
  ends: Date;
  /** The numbers of the deposits that secure the overdraft. */
  deposits: string[];
}

/** Returns a customer's overdrafts. The records change when the customer opens, draws or repays one. */
export const overdraftsOf = perCustomer<Overdraft[]>(({ customer }) => FIRST_OVERDRAFTS[customer.userName]?.() ?? []);

export const availableOn = ({ limit, used }: Overdraft): number => limit - used;
export const totalUsed = (overdrafts: Overdraft[]): number => sum(overdrafts.map(({ used }) => used));

/** Returns the amount owed on the overdraft's last day, with interest, if the customer neither draws nor repays until then. */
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
    // An overdraft without a deposit or a rate, from which nothing has been drawn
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

import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { part } from "../store.ts";

/** An overdraft line, secured by deposits. */
export interface Line {
  accountNo: string;
  limit: number;
  /** Drawn and not paid back. */
  used: number;
  /** Percent a year. */
  rate: number;
  opened: Date;
  ends: Date;
  /** The numbers of the deposits. */
  deposits: string[];
}

export const linesOf = part<Line[]>(({ customer }) => FIRST_LINES[customer.userName]?.() ?? []);

export const availableOn = ({ limit, used }: Line): number => limit - used;
export const totalUsed = (lines: Line[]): number => sum(lines.map(({ used }) => used));

/** Principal and interest, if nothing moves until the line ends. */
export const owedAtEnd = ({ used, rate, ends }: Line): number =>
  used + interestOn({ amount: used, since: dayFromToday(), rate }, ends);

const FIRST_LINES: Record<string, (() => Line[]) | undefined> = {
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
  ],
};

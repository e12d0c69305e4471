import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { type Desk, Refusal } from "../desk.ts";
import { fundOf } from "../funds.ts";
import type { Plan } from "./deposits.ts";
import type { Term } from "./interest.ts";
import { LEAST } from "./rates.ts";

const DAYS: Record<string, RegExp | undefined> = {
  WEEK: /^(MON|TUE|WED|THU|FRI|SAT|SUN)$/,
  MONTH: /^([1-9]|[12]\d|3[01])$/,
};

/** Whether a term of so many months has transfers each so many months. */
function fits(unit: string, { length }: Term): boolean {
  const longer = { 3: "", 6: "2", 9: "3", 15: "3" }[length] ?? "23";
  return unit === "1" || (unit !== "" && longer.includes(unit));
}

/** The plan that a record asks for. One by which no money would ever come is refused. */
export function planOf(record: DepositRecord, term: Term, desk: Desk): Plan {
  const { partialCycle: cycle = "", partialCycleUnit: unit = "", partialAccountNo: account = "" } = record;
  const [day, amount] = [String(record.partialDate), Number(record.partialAmount)];
  if (!DAYS[cycle]?.test(day))
    throw new Refusal("SAV-0061", desk.say("Ngày trích chuyển không hợp lệ.", "This day doesn't fit the plan."));
  if (cycle === "WEEK" ? unit !== "1" : !fits(unit, term))
    throw new Refusal("SAV-0062", desk.say("Định kỳ không phù hợp với kỳ hạn.", "This plan doesn't fit the term."));
  if (fundOf(desk, account).type !== record.partialAccountType)
    throw new Refusal("SAV-0063", desk.say("Loại tài khoản trích chuyển không đúng.", "This is another kind of account."));
  if (!(amount >= LEAST.pot))
    throw new Refusal("SAV-0064", desk.say("Số tiền trích định kỳ quá nhỏ.", "The amount of each transfer is too small."));
  return { cycle, unit, day, amount, account };
}

import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { Refusal, type RequestContext } from "../context.ts";
import { findSource } from "../funds.ts";
import type { Plan } from "./deposits.ts";
import type { Term } from "./interest.ts";
import { MINIMUM } from "./rates.ts";

const DAYS: Record<string, RegExp | undefined> = {
  WEEK: /^(MON|TUE|WED|THU|FRI|SAT|SUN)$/,
  MONTH: /^([1-9]|[12]\d|3[01])$/,
};

/** True if money can be transferred every `unit` months into a savings pot with this term. */
function fitsTerm(unit: string, { length }: Term): boolean {
  const longer = { 3: "", 6: "2", 9: "3", 15: "3" }[length] ?? "23";
  return unit === "1" || (unit !== "" && longer.includes(unit));
}

/** Reads the plan of regular transfers from a deposit's record. Refuses the request if the plan can't be carried out. */
export function readPlan(record: DepositRecord, term: Term, context: RequestContext): Plan {
  const { partialCycle: cycle = "", partialCycleUnit: unit = "", partialAccountNo: account = "" } = record;
  const [day, amount] = [String(record.partialDate), Number(record.partialAmount)];
  if (!DAYS[cycle]?.test(day))
    throw new Refusal("SAV-0061", context.say("Ngày trích chuyển không hợp lệ.", "This day doesn't fit the plan."));
  if (cycle === "WEEK" ? unit !== "1" : !fitsTerm(unit, term))
    throw new Refusal("SAV-0062", context.say("Định kỳ không phù hợp với kỳ hạn.", "This plan doesn't fit the term."));
  if (findSource(context, account).type !== record.partialAccountType)
    throw new Refusal("SAV-0063", context.say("Loại tài khoản trích chuyển không đúng.", "This is another kind of account."));
  if (!(amount >= MINIMUM.pot))
    throw new Refusal("SAV-0064", context.say("Số tiền trích định kỳ quá nhỏ.", "The amount of each transfer is too small."));
  return { cycle, unit, day, amount, account };
}

import type { Deposit as DepositRecord } from "../../../src/customer/deposits.ts";
import { type Desk, Refusal } from "../desk.ts";
import { fundOf } from "../funds.ts";
import type { Plan } from "./deposits.ts";
import type { Term } from "./interest.ts";

/** The plan that a record asks for. One by which no money would ever come is refused. */
export function planOf(record: DepositRecord, term: Term, desk: Desk): Plan {
  const { partialCycle: cycle = "", partialCycleUnit: unit = "", partialAccountNo: account = "" } = record;
  const day = String(record.partialDate);
  const isMonthly = cycle === "MONTH";
  if (/\d/.test(day) !== isMonthly)
    throw new Refusal("SAV-0061", desk.say("Ngày trích chuyển không hợp lệ.", "This day doesn't fit the plan."));
  if (isMonthly && term.length % Number(unit) !== 0)
    throw new Refusal("SAV-0062", desk.say("Định kỳ không phù hợp với kỳ hạn.", "This plan doesn't fit the term."));
  if (fundOf(desk, account).type !== record.partialAccountType)
    throw new Refusal("SAV-0063", desk.say("Loại tài khoản trích chuyển không đúng.", "This is another kind of account."));
  return { cycle, unit, day, amount: Number(record.partialAmount), account };
}

import { runOrder } from "../../backend/order.ts";
import { fillAndOpenReceipt } from "../../backend/result.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { termFact } from "../../customer/depositTexts.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";
import { fillReceipt } from "../pages.ts";
import { planFacts, scheduleProblem, scheduleTexts } from "./plan.ts";
import { topUpAmountProblem } from "./topUp.ts";

/** "1" registers a plan of regular transfers, "2" changes it, "3" cancels it. */
export type UpdateType = "1" | "2" | "3";

export interface PlanUpdate {
  updateType: UpdateType;
  categoryCode: string;
  /** The customer's branch, for sources without one. */
  branchCode: string;
  pot: Deposit;
  source?: ChosenSource;
  /** Undefined when the plan is cancelled. */
  plan?: PlanFields & { amount: number };
}

/**
 * Returns the message if a new or changed plan has a mistake, is the same as before, or transfers more money than its source has.
 * `termMonths` is the pot's term, and `minAmount` the least that can be transferred each time.
 */
export function planUpdateProblem({ pot, plan, source }: PlanUpdate, termMonths: string, minAmount?: number): string | undefined {
  const { amount = 0 } = plan ?? {};
  if (!plan || !amount)
    return say("Số tiền trích chuyển định kỳ không được để trống", "Please enter the amount of each transfer");
  const problem = topUpAmountProblem(amount, minAmount, source?.availableBalance);
  if (problem) return problem;
  // The day may come from an earlier plan with a different frequency
  const wrongSchedule = scheduleProblem(termMonths, plan);
  if (wrongSchedule) return wrongSchedule;
  const [updated, current] = [scheduleTexts(plan), scheduleTexts(pot)];
  const isSame =
    amount === readMoney(pot.partialAmount) &&
    updated.frequency === current.frequency &&
    updated.day === current.day &&
    source?.sourceObjectNumber === pot.partialAccountNo;
  if (isSame) return say("Quý khách chưa thay đổi thông tin trích chuyển", "You haven't changed anything yet");
}

/** Registers, changes or cancels a pot's regular transfers and opens the receipt. First check any `plan` with `planUpdateProblem`. */
export function sendPlanUpdate(update: PlanUpdate): void {
  const { updateType, categoryCode, branchCode, pot, source, plan } = update;
  const { sourceType = "", sourceId = "", sourceObjectNumber = "", record } = source ?? {};
  const { amount = 0, ...fields } = plan ?? NO_PLAN;
  const account = plan ? { partialAccountNo: sourceObjectNumber, partialAccountType: sourceType } : { partialAccountNo: "" };
  runOrder(
    "savUpdateTransferPart",
    {
      header: { categoryCode, sourceType, sourceId },
      amount,
      updateType,
      coreAccount: { ...pot, isAutoPartialTransfer: Boolean(plan), ...fields, ...account },
      transAccountNo: sourceObjectNumber,
      transAcccountNo: sourceObjectNumber,
      transBranchCode: record?.branchCode || branchCode,
    },
    {
      done: ({ coreAccount }) => fillAndOpenReceipt(RESULT, () => fillPlanReceipt(update, coreAccount ?? pot)),
      whereToCheck: say(
        "Quý khách vui lòng xem lại thông tin trích chuyển trước khi thử lại.",
        "Please look at your automatic transfers before you try again.",
      ),
    },
  );
}

const RESULT = "changePartialSuccess";

const NO_PLAN = { amount: 0, partialAmount: "", partialCycle: "", partialCycleUnit: "", partialDate: "" };

function fillPlanReceipt({ updateType, source, plan, pot: before }: PlanUpdate, pot: Deposit): void {
  const titles = {
    1: say("Đăng ký thông tin trích chuyển tự động thành công", "Your plan has been registered"),
    2: say("Thay đổi thông tin trích chuyển tự động thành công", "Your plan has been changed"),
    3: say("Quý khách đã thực hiện huỷ thông tin đăng ký trích chuyển tự động thành công", "Your plan has been cancelled"),
  };
  fillReceipt(RESULT, titles[updateType], {
    // No money has moved yet, so the label speaks of regular transfers, or of cancelled ones
    sum: plan
      ? {
          label: `${getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsAmount")}, ${scheduleTexts(plan).frequency}`,
          amount: formatAmount(plan.amount),
        }
      : {
          label: `${say("Không còn trích định kỳ (đ)", "No longer transferred (d)")}, ${scheduleTexts(before).frequency}`,
          amount: formatAmount(before.partialAmount),
        },
    heading: say("Thông tin tài khoản tiết kiệm sau khi thay đổi", "Your deposit after the change"),
    facts: [
      [getText("bankService.savings.TermDeposit.viewinfo.owner"), user().customer.customerName ?? ""],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), pot.accountNo],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), formatAmount(pot.tdAmount)],
      termFact(pot.unitName, pot.period),
      [getText("bankService.savings.TermDeposit.interestRateTitle"), pot.valueRate],
      [getText("bankService.savings.TermDeposit.viewinfo.accountTC"), plan && source?.sourceDisplayName],
      [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), pot.openDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), pot.endDate],
      ...(plan ? planFacts(plan) : []),
    ],
  });
}

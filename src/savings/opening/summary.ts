import type { CoreCustomer } from "../../customer/customerFile.ts";
import { followText, interestPaymentText, maturityText, referrerText, termFact } from "../../customer/depositTexts.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { NewDeposit } from "../functions.ts";
import { type DepositSummary, sumFact } from "../pages.ts";
import type { DepositOrder } from "./order.ts";

/** What the confirmation and the receipt of a new deposit show differently. `number` is known once the deposit is open. */
interface PageDetails {
  owner?: string;
  number?: string;
  amount: unknown;
  followType?: string;
  /** The customer's identity document. */
  core?: CoreCustomer;
  plan?: Fact[];
}

/**
 * Returns the amount and the facts for a new deposit's confirmation or receipt. `deposit` is the bank's preview or the opened deposit.
 * `details` has the rest, such as the owner and the amount. Leave out `details.number` on the confirmation: the deposit has none yet.
 */
export function newDepositSummary(order: DepositOrder, deposit: NewDeposit, details: PageDetails): DepositSummary {
  const { owner, number, core, plan = [] } = details;
  const amount = formatAmount(details.amount);
  // The bank's amount at maturity leaves out regular transfers
  const exceptPlan = plan.length > 0 ? say(", chưa gồm tiền gửi định kỳ", ", without regular deposits") : "";
  const interestPayment = deposit.savingsInterestType ?? "";
  const sum = { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amount };
  return {
    sum,
    facts: [
      [getText("bankService.savings.TermDeposit.viewinfo.owner"), owner],
      [getText("bankService.savings.TermDeposit.sogttt"), core?.uniqueValue],
      [getText("common.issue_date"), core?.issueDate],
      [getText("common.issue_place"), core?.issuePlace],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), number],
      sumFact(sum),
      termFact(deposit.unitName, deposit.period),
      [getText("bankService.savings.TermDeposit.interestRateTitle"), deposit.amt],
      [getText("bankService.savings.TermDeposit.viewinfo.accountTC"), order.sourceLabel],
      [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.effectDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.expireDate],
      ...plan,
      [getText("bankService.savings.TermDeposit.Interestreceivingperiod"), interestPaymentText(interestPayment)],
      [
        getText("bankService.savings.TermDeposit.viewinfo.sotiengocvalaingaydenhan") + exceptPlan,
        interestPayment === "CK" && formatAmount(order.preview.amountCoreBank),
      ],
      [
        getText(
          number
            ? "bankService.savings.TermDeposit.open.success.sotientralaitruocky"
            : "bankService.savings.TermDeposit.viewinfo.tralaitruocky",
        ),
        interestPayment === "DK" && formatAmount(deposit.amountInterest),
      ],
      [
        getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        ["DK", "MK", "QK"].includes(interestPayment) && amount,
      ],
      [getText("bankService.savings.TermDeposit.hinhthucdaohan"), maturityText(order), "full"],
      [
        getText("bankService.savings.TermDeposit.method.follow"),
        followText(details.followType || order.followType, Boolean(order.email)),
        "full",
      ],
      [getText("b.phonecontact2"), order.inviteCode && referrerText(order.preview.refId, order.inviteCode)],
    ],
  };
}

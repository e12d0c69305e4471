import { followText, interestPaymentText, maturityText, referrerText, termFact } from "../../customer/depositTexts.ts";
import type { CoreCustomer } from "../../customer/file.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { OpenedDeposit } from "../functions.ts";
import { type Summary, sumRow } from "../pages.ts";
import type { DepositOrder } from "./order.ts";

/** What differs between the confirmation and the receipt. `number` is known once the deposit is open. */
interface DepositDetails {
  owner?: string;
  number?: string;
  amount: unknown;
  followType?: string;
  /** The customer's identity document in the bank's records. */
  core?: CoreCustomer;
  /** Rows of the plan of regular transfers. */
  plan?: Fact[];
}

/** Returns the amount and the facts of a new deposit, for its confirmation and its receipt. */
export function newDepositSummary(order: DepositOrder, deposit: OpenedDeposit, details: DepositDetails): Summary {
  const { owner, number, core, plan = [] } = details;
  const amount = formatAmount(details.amount);
  // The bank's amount at maturity leaves out regular transfers
  const exceptPlan = plan.length > 0 ? say(", chưa gồm tiền gửi định kỳ", ", without regular deposits") : "";
  const method = deposit.savingsInterestType ?? "";
  const sum = { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amount };
  return {
    sum,
    facts: [
      [getText("bankService.savings.TermDeposit.viewinfo.owner"), owner],
      [getText("bankService.savings.TermDeposit.sogttt"), core?.uniqueValue],
      [getText("common.issue_date"), core?.issueDate],
      [getText("common.issue_place"), core?.issuePlace],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), number],
      sumRow(sum),
      termFact(deposit.unitName, deposit.period),
      [getText("bankService.savings.TermDeposit.interestRateTitle"), deposit.amt],
      [getText("bankService.savings.TermDeposit.viewinfo.accountTC"), order.sourceLabel],
      [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.effectDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.expireDate],
      ...plan,
      [getText("bankService.savings.TermDeposit.Interestreceivingperiod"), interestPaymentText(method)],
      [
        getText("bankService.savings.TermDeposit.viewinfo.sotiengocvalaingaydenhan") + exceptPlan,
        method === "CK" && formatAmount(order.preview.amountCoreBank),
      ],
      [
        getText(
          number
            ? "bankService.savings.TermDeposit.open.success.sotientralaitruocky"
            : "bankService.savings.TermDeposit.viewinfo.tralaitruocky",
        ),
        method === "DK" && formatAmount(deposit.amountInterest),
      ],
      [getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"), ["DK", "MK", "QK"].includes(method) && amount],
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

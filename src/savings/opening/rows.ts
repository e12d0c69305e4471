import { followText, maturityText, methodText, referrerText, termLabel } from "../../customer/depositTexts.ts";
import type { CoreCustomer } from "../../customer/file.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import type { Row } from "../../screen/rows.ts";
import { getText } from "../../texts/texts.ts";
import type { OpenedDeposit } from "../functions.ts";
import type { Summary } from "../pages.ts";
import type { DepositOrder } from "./order.ts";

/** What page and bank know beside the order: of a deposit that is open its number. */
interface Known {
  owner?: string;
  number?: string;
  amount: unknown;
  followType?: string;
  /** The customer by the bank's own papers. */
  core?: CoreCustomer;
  /** Of money that comes in by itself. */
  plan?: Row[];
}

/** A deposit that is to be opened, or has been, with what it will bring. */
export function depositSummary(order: DepositOrder, deposit: OpenedDeposit, known: Known): Summary {
  const { owner, number, core, plan = [] } = known;
  const amount = plainMoney(known.amount);
  const method = deposit.savingsInterestType ?? "";
  return {
    sum: { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), value: amount },
    rows: [
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), value: number },
      { label: getText("bankService.savings.TermDeposit.viewinfo.accountTC"), value: order.sourceLabel },
      { label: termLabel(deposit.unitName), value: deposit.period },
      { label: getText("bankService.savings.TermDeposit.interestRateTitle"), value: deposit.amt },
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), value: deposit.effectDate },
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), value: deposit.expireDate },
      ...plan,
      { label: getText("bankService.savings.TermDeposit.Interestreceivingperiod"), value: methodText(method) },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.sotiengocvalaingaydenhan"),
        value: method === "CK" && plainMoney(order.preview.amountCoreBank),
      },
      {
        label: getText(
          number
            ? "bankService.savings.TermDeposit.open.success.sotientralaitruocky"
            : "bankService.savings.TermDeposit.viewinfo.tralaitruocky",
        ),
        value: method === "DK" && plainMoney(deposit.amountInterest),
      },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        value: ["DK", "MK", "QK"].includes(method) && amount,
      },
      { label: getText("bankService.savings.TermDeposit.hinhthucdaohan"), value: maturityText(order), style: "full" },
      {
        label: getText("bankService.savings.TermDeposit.method.follow"),
        value: followText(known.followType || order.followType, order.wantsMail),
        style: "full",
      },
      { label: getText("bankService.savings.TermDeposit.viewinfo.owner"), value: owner },
      { label: getText("bankService.savings.TermDeposit.sogttt"), value: core?.uniqueValue },
      { label: getText("common.issue_date"), value: core?.issueDate },
      { label: getText("common.issue_place"), value: core?.issuePlace },
      { label: getText("b.phonecontact2"), value: order.inviteCode && referrerText(order.preview.refId, order.inviteCode) },
    ],
  };
}

import type { Deposit } from "../../customer/deposits.ts";
import { checkAccountClass, followText, isTrue, maturityText, methodText, termRow } from "../../customer/depositTexts.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import type { Row } from "../../screen/rows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Summary } from "../pages.ts";

/** A deposit as it stands. What a settlement today would bring is a matter of its own. */
export function depositFacts(deposit: Deposit): Summary {
  const { channel, savingsInterestType: method, tdAmount } = deposit;
  const hasRolledOver = isTrue(deposit.rollOver) || isTrue(deposit.isRollOver);
  const isSecret = channel === "TELLER" && checkAccountClass(deposit.accountClass);
  return {
    sum: { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), value: plainMoney(tdAmount) },
    rows: [
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), value: deposit.accountNo },
      { label: getText("bankService.savings.TermDeposit.viewinfo.owner"), value: deposit.fullName },
      termRow(deposit),
      { label: getText("bankService.savings.TermDeposit.interestRateTitle"), value: deposit.amt },
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), value: deposit.openDate },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.ngaytaituc"),
        value: hasRolledOver && (deposit.intStartDate ?? ""),
      },
      { label: getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), value: deposit.endDate },
      { label: getText("bankService.savings.TermDeposit.Interestreceivingperiod"), value: methodText(method) },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.depositsotiengocvalai"),
        value: method === "CK" && !isSecret && plainMoney(deposit.totalAmount),
      },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        value: isPaidBefore(method) && plainMoney(tdAmount),
      },
    ],
  };
}

/** Of a settlement before the end. It may be less than the principal: interest that was paid before goes back. */
export const payoutLabel = (): string => say("Quý khách nhận (đ)", "You receive (d)");

/** Whether the interest comes before the end: in advance, by month or by quarter. */
export const isPaidBefore = (method = ""): boolean => ["DK", "MK", "QK"].includes(method);

export const maturityRow = (deposit: Deposit): Row => ({
  label: getText("bankService.savings.TermDeposit.hinhthucdaohan"),
  value: maturityText(deposit),
  style: "full",
});

export const followRow = ({ followType, email }: Deposit): Row => ({
  label: getText("bankService.savings.TermDeposit.method.follow"),
  value: followText(followType, Boolean(email)),
  style: "full",
});

import type { Deposit } from "../../customer/deposits.ts";
import { checkAccountClass, followText, isTrue, maturityText, methodText, termRow } from "../../customer/depositTexts.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import type { Row } from "../../screen/rows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Summary } from "../pages.ts";

/** A deposit as it stands. What a settlement today would bring is a matter of its own. */
export function depositFacts(deposit: Deposit): Summary {
  const { savingsInterestType: method, tdAmount } = deposit;
  const hasRolledOver = isTrue(deposit.rollOver) || isTrue(deposit.isRollOver);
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
        value: plainMoney(atMaturity(deposit)),
      },
      {
        label: getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        value: isPaidBefore(method) && plainMoney(tdAmount),
      },
    ],
  };
}

/** What comes at the end of the term, principal and interest. The bank doesn't say it of each deposit. */
export function atMaturity({ savingsInterestType, channel, accountClass, totalAmount }: Deposit): number | undefined {
  const isSecret = channel === "TELLER" && checkAccountClass(accountClass);
  return savingsInterestType === "CK" && !isSecret ? readMoney(totalAmount) : undefined;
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

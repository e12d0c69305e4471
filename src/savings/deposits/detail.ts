import type { RequestFields } from "../../backend/functions.ts";
import type { Visit } from "../../backend/visit.ts";
import { earlyWithdrawalFacts, followFact, maturityFact } from "../../customer/depositFacts.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { getText } from "../../texts/texts.ts";
import { fillDepositPage } from "../pages.ts";
import { existingDepositSummary, isPaidBeforeEnd, payoutLabel } from "./facts.ts";
import { type Channels, channelName } from "./list.ts";

const PAGE = "detailAccountSavings";

interface FoundDeposit {
  header: { categoryCode: string };
  deposit: Deposit;
  /** The bank expects it again with the request for the details. */
  filter: Partial<RequestFields<"savViewSavingDetail">>;
}

/**
 * Asks the bank for the details of a deposit from the search results, and opens the page with them. The bank expects the `filter` of that
 * search again. Load the view "create-savings" first.
 */
export function openDepositDetail(visit: Visit, { header, deposit, filter }: FoundDeposit): void {
  const { source = "", branchCode = "", accountNo: coreAccountNo = "", channel } = deposit;
  const query = { header: { ...header, branchCode }, source, branchCode, coreAccountNo, overDraftLimit: "0", channel, ...filter };
  visit.ask("savViewSavingDetail", query, { done: ({ coreAccount = {} }) => openDepositPage(coreAccount) });
}

function openDepositPage(deposit: Deposit): void {
  if (!deposit.accountNo && !deposit.tdAmount) return popUp(getText("mes.service_error"));
  // For deposits opened elsewhere the answer doesn't say what happens at maturity
  const isOnline = /PNONLINE|MRV/.test(deposit.channel ?? "");
  const { sum, facts } = existingDepositSummary(deposit);
  const opened: Fact = [getText("bankService.savings.TermDeposit.viewinfo.hinhthucmo"), channelName(channels(), deposit), "full"];
  fillDepositPage(PAGE, { sum, facts: [...facts, ...(isOnline ? [maturityFact(deposit)] : []), followFact(deposit), opened] });
  showIf(`.${PAGE}_early`, isOnline);
  writeValue(`#${PAGE}_early`, factRows(withdrawalFacts(deposit)));
  const referrer = referrerText(deposit);
  writeValue(`#${PAGE}_referrer`, factRows([[getText("b.phonecontact"), referrer, "full"]]));
  showIf(`#${PAGE}_referrer`, referrer);
  changePage(PAGE);
}

const channels = (): Channels => [
  [getText("common.PN"), /PNONLINE/],
  [getText("common.MRVH"), /MRV/],
  [getText("common.IB"), /IB/],
];

/** Returns who referred the owner, or an empty text for a savings pot. */
function referrerText({ inviteCode = "", refId, accountDesc = "" }: Deposit): string {
  if (accountDesc.includes("TIET KIEM GUI GOP")) return "";
  return inviteCode && refId ? `${refId} ${inviteCode}` : inviteCode;
}

/** Returns the facts on what an early withdrawal today would pay out. */
function withdrawalFacts(deposit: Deposit): Fact[] {
  const { savingsInterestType: interestPayment, accruedInterest, totalRegressAmount, totalAmountExpect } = deposit;
  const isPrepaid = interestPayment === "DK";
  const isByPeriod = isPaidBeforeEnd(interestPayment) && !isPrepaid;
  return [
    ...earlyWithdrawalFacts(deposit),
    [getText("bankService.savings.TermDeposit.viewinfo.laidutinh"), formatAmount(deposit.interestExpect)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.laidanhan"),
      isByPeriod && readMoney(accruedInterest) !== 0 && formatAmount(accruedInterest),
    ],
    [getText("bankService.savings.TermDeposit.viewinfo.tonglaidanhan1"), isPrepaid && formatAmount(deposit.totalBeforeInterest)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.tonglaithoaichi"),
      (isPrepaid || (isByPeriod && (readMoney(totalRegressAmount) ?? 0) > 0)) && formatAmount(totalRegressAmount),
    ],
    [payoutLabel(interestPayment), formatAmount(totalAmountExpect)],
  ];
}

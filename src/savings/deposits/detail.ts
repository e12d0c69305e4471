import type { RequestFields } from "../../backend/functions.ts";
import type { Visit } from "../../backend/visit.ts";
import { earlyWithdrawalFacts, followFact, maturityFact } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { getText } from "../../texts/texts.ts";
import { fillDepositPage } from "../pages.ts";
import { existingDepositSummary, isInterestPaidBeforeEnd, payoutLabel } from "./facts.ts";
import { type Channels, channelName } from "./list.ts";

const PAGE = "detailAccountSavings";

interface FoundDeposit {
  header: { categoryCode: string };
  deposit: Deposit;
  /** The filters of the search that found it. */
  asked: Partial<RequestFields<"savViewSavingDetail">>;
}

/** Asks the bank for a deposit from the search results and opens its page. */
export function openDepositDetail(visit: Visit, { header, deposit, asked }: FoundDeposit): void {
  const { source = "", branchCode = "", accountNo: coreAccountNo = "", channel } = deposit;
  const ask = { header: { ...header, branchCode }, source, branchCode, coreAccountNo, overDraftLimit: "0", channel, ...asked };
  visit.ask("savViewSavingDetail", ask, { done: ({ coreAccount = {} }) => openDepositPage(coreAccount) });
}

function openDepositPage(deposit: Deposit): void {
  if (!deposit.accountNo && !deposit.tdAmount) return popUp(getText("mes.service_error"));
  // For deposits opened elsewhere the answer doesn't say what happens at maturity
  const isOpenedOnline = /PNONLINE|MRV/.test(deposit.channel ?? "");
  const { sum, facts } = existingDepositSummary(deposit);
  const opened: Fact = [
    getText("bankService.savings.TermDeposit.viewinfo.hinhthucmo"),
    channelName(allChannels(), deposit),
    "full",
  ];
  fillDepositPage(PAGE, {
    sum,
    facts: [...facts, ...(isOpenedOnline ? [maturityFact(deposit)] : []), followFact(deposit), opened],
  });
  showIf(`.${PAGE}_early`, isOpenedOnline);
  setValueElement(`#${PAGE}_early`, factRows(withdrawalRows(deposit)));
  const referrer = referrerText(deposit);
  setValueElement(`#${PAGE}_referrer`, factRows([[getText("b.phonecontact"), referrer, "full"]]));
  showIf(`#${PAGE}_referrer`, referrer);
  changePage(PAGE);
}

const allChannels = (): Channels => [
  [getText("common.PN"), /PNONLINE/],
  [getText("common.MRVH"), /MRV/],
  [getText("common.IB"), /IB/],
];

/** Returns who referred the owner. Savings pots show no referrer. */
function referrerText({ inviteCode = "", refId, accountDesc = "" }: Deposit): string {
  if (accountDesc.includes("TIET KIEM GUI GOP")) return "";
  return inviteCode && refId ? `${refId} ${inviteCode}` : inviteCode;
}

/** Returns the rows for what an early withdrawal today would bring. */
function withdrawalRows(deposit: Deposit): Fact[] {
  const { savingsInterestType: method, accruedInterest, totalRegressAmount, totalAmountExpect } = deposit;
  const isPrepaid = method === "DK";
  const isByPeriod = isInterestPaidBeforeEnd(method) && !isPrepaid;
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
    [payoutLabel(method), formatAmount(totalAmountExpect)],
  ];
}

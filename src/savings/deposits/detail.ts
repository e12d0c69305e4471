import type { Ask } from "../../backend/functions.ts";
import type { Visit } from "../../backend/visit.ts";
import { followRow, maturityRow, todayRows } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { getText } from "../../texts/texts.ts";
import { fillDetail } from "../pages.ts";
import { depositFacts, isPaidBefore, payoutLabel } from "./facts.ts";
import { type Channels, openedThrough } from "./list.ts";

const PAGE = "detailAccountSavings";

interface Listed {
  header: { categoryCode: string };
  deposit: Deposit;
  /** Of the search that has found it. */
  asked: Partial<Ask<"savViewSavingDetail">>;
}

/** Shows one of the deposits that were found. */
export function openDetail(visit: Visit, { header, deposit, asked }: Listed): void {
  const { source = "", branchCode = "", accountNo: coreAccountNo = "", channel } = deposit;
  const ask = { header: { ...header, branchCode }, source, branchCode, coreAccountNo, overDraftLimit: "0", channel, ...asked };
  visit.ask("savViewSavingDetail", ask, { done: ({ coreAccount = {} }) => showDetail(coreAccount) });
}

function showDetail(deposit: Deposit): void {
  if (!deposit.accountNo && !deposit.tdAmount) return popUp(getText("mes.service_error"));
  // Of deposits from elsewhere the bank doesn't say here what becomes of them
  const isOurs = /PNONLINE|MRV/.test(deposit.channel ?? "");
  const { sum, facts } = depositFacts(deposit);
  const opened: Fact = [
    getText("bankService.savings.TermDeposit.viewinfo.hinhthucmo"),
    openedThrough(allChannels(), deposit),
    "full",
  ];
  fillDetail(PAGE, {
    sum,
    facts: [...facts, ...(isOurs ? [maturityRow(deposit)] : []), followRow(deposit), opened],
  });
  showIf(`.${PAGE}_early`, isOurs);
  setValueElement(`#${PAGE}_early`, factRows(earlyRows(deposit)));
  const referrer = referrerOf(deposit);
  setValueElement(`#${PAGE}_referrer`, factRows([[getText("b.phonecontact"), referrer, "full"]]));
  showIf(`#${PAGE}_referrer`, referrer);
  changePage(PAGE);
}

const allChannels = (): Channels => [
  [getText("common.PN"), /PNONLINE/],
  [getText("common.MRVH"), /MRV/],
  [getText("common.IB"), /IB/],
];

/** Who has referred the owner. Of a pot it isn't said. */
function referrerOf({ inviteCode = "", refId, accountDesc = "" }: Deposit): string {
  if (accountDesc.includes("TIET KIEM GUI GOP")) return "";
  return inviteCode && refId ? `${refId} ${inviteCode}` : inviteCode;
}

/** What a settlement today would bring. */
function earlyRows(deposit: Deposit): Fact[] {
  const { savingsInterestType: method, accruedInterest, totalRegressAmount, totalAmountExpect } = deposit;
  const isPrepaid = method === "DK";
  const isByPeriod = isPaidBefore(method) && !isPrepaid;
  return [
    ...todayRows(deposit),
    [getText("bankService.savings.TermDeposit.viewinfo.laidutinh"), plainMoney(deposit.interestExpect)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.laidanhan"),
      isByPeriod && readMoney(accruedInterest) !== 0 && plainMoney(accruedInterest),
    ],
    [getText("bankService.savings.TermDeposit.viewinfo.tonglaidanhan1"), isPrepaid && plainMoney(deposit.totalBeforeInterest)],
    [
      getText("bankService.savings.TermDeposit.viewinfo.tonglaithoaichi"),
      (isPrepaid || (isByPeriod && (readMoney(totalRegressAmount) ?? 0) > 0)) && plainMoney(totalRegressAmount),
    ],
    [payoutLabel(method), plainMoney(totalAmountExpect)],
  ];
}

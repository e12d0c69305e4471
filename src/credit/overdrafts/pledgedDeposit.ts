import { joinHtml } from "../../core/markup.ts";
import { earlyWithdrawalFacts, followFact, mainDepositFacts, maturityFact } from "../../customer/depositFacts.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factSection } from "../../screen/facts.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { getText, say } from "../../texts/texts.ts";
import { makeListScreenFields, makeOverdraftScreenFields, type Overdraft } from "./functions.ts";
import type { ListPage } from "./list.ts";

const PAGE = "detailAccountOverDraft";

/**
 * Asks the bank for the details of a deposit that secures an overdraft, and opens them. The request also needs `listPage`, the list from
 * which the customer chose the overdraft. Load the page's view first.
 */
export function openPledgedDeposit(listPage: ListPage, overdraft: Overdraft, deposit: Deposit): void {
  const { visit, categoryCode, title, list } = listPage;
  const service = { categoryCode, productCode: "CREATE_OVER_DRAFT" };
  const { accountNo = "", source = "", branchCode = "", cifNo } = deposit;
  const depositFields = { accountNo, coreAccountNo: accountNo, source, branchCode, cifNo, overDraftLimit: "0" };
  const screenFields = { title, ...makeListScreenFields(list), ...makeOverdraftScreenFields(overdraft) };
  visit.ask(
    "savViewSavingDetail",
    { header: { ...service, branchCode }, ...service, ...depositFields, ...screenFields },
    { done: ({ coreAccount, ...answer }) => openDepositPage(coreAccount || answer) },
  );
}

function openDepositPage(deposit: Deposit): void {
  if (!deposit.accountNo && !deposit.tdAmount) return popUp(getText("mes.service_error"));
  const early = say("Thông tin nếu tất toán tiết kiệm trước hạn", "If you withdraw your savings early");
  writeValue(`#${PAGE}_detail`, joinHtml(factSection(undefined, factsOf(deposit)), factSection(early, payoutFacts(deposit))));
  changePage(PAGE);
}

function factsOf(deposit: Deposit): Fact[] {
  const { savingsInterestType: method, tdAmount, channel } = deposit;
  return [
    ...mainDepositFacts(deposit, deposit.rollOver === "true"),
    [
      getText("bankService.savings.TermDeposit.viewinfo.sotiengocvalaingaydenhan"),
      method === "CK" && amountOrBlank(deposit.totalAmount),
    ],
    [
      getText("bankService.savings.TermDeposit.open.success.sotientralaitruocky"),
      method === "DK" && amountOrBlank(deposit.totalBeforeInterest),
    ],
    [
      getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
      (method === "DK" || isPaidByPeriod(deposit)) && amountOrBlank(tdAmount),
    ],
    maturityFact(deposit),
    followFact(deposit),
    [
      getText("bankService.savings.TermDeposit.viewinfo.hinhthucmo"),
      channel === "PNONLINE" ? say("Mở online trên Moravo", "Opened online on Moravo") : getText("common.MRVH"),
      "full",
    ],
  ];
}

/** Returns the facts on what an early withdrawal today would pay out. A part of the interest that was paid before is then taken back. */
function payoutFacts(deposit: Deposit): Fact[] {
  const { accruedInterest, totalRegressAmount, totalAmountExpect } = deposit;
  const takenBack = say("Số tiền lãi thoái chi nếu tất toán trước hạn (đ)", "Interest returned if withdrawn early (d)");
  const ifAny = (amount: unknown) => isPaidByPeriod(deposit) && Boolean(readMoney(amount)) && amountOrBlank(amount);
  const payout: Fact[] =
    deposit.savingsInterestType === "DK"
      ? [
          [getText("bankService.savings.TermDeposit.viewinfo.tonglaidanhan"), amountOrBlank(deposit.totalBeforeInterest)],
          [takenBack, amountOrBlank(totalRegressAmount)],
          [getText("bankService.savings.TermDeposit.viewinfo.tonglaithucnhan"), amountOrBlank(totalAmountExpect)],
        ]
      : [
          [getText("bankService.savings.TermDeposit.viewinfo.laidanhan"), ifAny(accruedInterest)],
          [takenBack, ifAny(totalRegressAmount)],
          [getText("bankService.savings.TermDeposit.viewinfo.gocvalai"), amountOrBlank(totalAmountExpect)],
        ];
  return [
    ...earlyWithdrawalFacts(deposit),
    [getText("bankService.savings.TermDeposit.viewinfo.laidutinh"), amountOrBlank(deposit.interestExpect)],
    ...payout,
  ];
}

/** True when the interest is paid monthly or quarterly. */
const isPaidByPeriod = ({ savingsInterestType }: Deposit) => savingsInterestType === "MK" || savingsInterestType === "QK";

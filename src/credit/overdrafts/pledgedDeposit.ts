import { join } from "../../core/markup.ts";
import { earlyWithdrawalFacts, followFact, mainDepositFacts, maturityFact } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factSection } from "../../screen/facts.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { forgetPages } from "../../screen/pages/history.ts";
import { getText, say } from "../../texts/texts.ts";
import { heldList, heldOverdraft, type Overdraft } from "./functions.ts";
import type { OpenedList } from "./list.ts";

const PAGE = "detailAccountOverDraft";

/** Opens the page of a deposit that secures an overdraft. From there the back key leads home, not to the overdraft. */
export function openPledgedDeposit(opened: OpenedList, overdraft: Overdraft, listed: Deposit): void {
  const { visit, categoryCode, title, list } = opened;
  const service = { categoryCode, productCode: "CREATE_OVER_DRAFT" };
  const { accountNo = "", source = "", branchCode = "", cifNo } = listed;
  const deposit = { accountNo, coreAccountNo: accountNo, source, branchCode, cifNo, overDraftLimit: "0" };
  const held = { title, ...heldList(list), ...heldOverdraft(overdraft) };
  visit.ask(
    "savViewSavingDetail",
    { header: { ...service, branchCode }, ...service, ...deposit, ...held },
    { done: ({ coreAccount, ...answer }) => openDepositPage(coreAccount || answer) },
  );
}

function openDepositPage(deposit: Deposit): void {
  if (!deposit.accountNo && !deposit.tdAmount) return popUp(getText("mes.service_error"));
  const early = say("Thông tin nếu tất toán tiết kiệm trước hạn", "If you withdraw your savings early");
  setValueElement(
    `#${PAGE}_detail`,
    join(factSection(undefined, depositFacts(deposit)), factSection(early, earlySettlementFacts(deposit))),
  );
  changePage(PAGE, forgetPages);
}

function depositFacts(deposit: Deposit): Fact[] {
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

/** Returns what the customer would get if the deposit were settled today. Interest already paid out is then taken back. */
function earlySettlementFacts(deposit: Deposit): Fact[] {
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

import { runTransaction } from "../../backend/transaction.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { interestPaymentText, termFact } from "../../customer/depositTexts.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import type { Fact, Sum } from "../../screen/facts.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { fillConfirmation, fillReceipt, sumFact } from "../pages.ts";
import type { TopUpRequest } from "./functions.ts";

const PAGE = "addSvaingTopUpConfirmPage";
const RESULT = "addSvaingTopUpSuccess";

/** Money to add to a savings pot, as the customer confirms it. */
interface TopUpOrder {
  categoryCode: string;
  owner: string;
  pot: Deposit;
  rate?: { value?: string; description?: string };
  amount: number;
  source: ChosenSource;
}

/** Opens the page on which the customer confirms adding money to a savings pot. Load the view "add-topup" first. */
export function openTopUpConfirmation(order: TopUpOrder): void {
  const { pot } = order;
  fillConfirmation(PAGE, {
    sum: addedSum(order),
    heading: getText("bankService.savings.TermDeposit.depositaccountinfomation"),
    facts: [
      ...ownerFacts(order),
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), formatAmount(pot.tdAmount)],
      ...sourceAndDateFacts(order),
      sumFact(addedSum(order)),
      appliedRateFact(order.rate?.value),
    ],
  });
  changePage(PAGE);
  bindClick(`#${PAGE}_tiepTuc`, () => sendTopUp(order));
}

function sendTopUp(confirmed: TopUpOrder): void {
  runTransaction(confirmed, {
    initiate: "savInitTopupSavingsPart",
    makeRequest: makeTopUpRequest,
    signed: ({ savCoreAccount, transAccountNo, amount }) => [savCoreAccount.accountNo, transAccountNo, amount],
    summary: ({ pot, amount }) => ({ title: `${say("Gửi thêm vào sổ", "Money for")} ${pot.accountNo}`, sum: amount }),
    otpStep: (answer) => ({ ...answer, authType: answer.otpStatus }),
    commit: "savTopupSavingsPart",
    makeCommit({ otp, otpId }, order, answer) {
      const request = makeTopUpRequest(order);
      const transId = answer.transId ?? "";
      return { ...request, header: { ...request.header, transId }, transId, otp, otpId };
    },
    receiptPage: RESULT,
    fillReceipt: (_, order) => fillTopUpReceipt(order),
  });
}

function makeTopUpRequest({ categoryCode, amount, rate, pot, source }: TopUpOrder): TopUpRequest {
  const { sourceType, sourceId, sourceObjectNumber, record } = source;
  return {
    header: { categoryCode, sourceType, sourceId },
    amount: String(amount),
    description: rate?.description,
    savCoreAccount: pot,
    transAccountNo: sourceObjectNumber,
    transBranchCode: record.branchCode ?? "",
  };
}

function fillTopUpReceipt(order: TopUpOrder): void {
  const { pot, amount } = order;
  const before = readMoney(pot.tdAmount);
  fillReceipt(RESULT, say("Chúc mừng quý khách gửi tiền thành công", "Your money has been added"), {
    sum: addedSum(order),
    facts: [
      ...ownerFacts(order),
      termFact(getText("common.month"), pot.period),
      [getText("bankService.savings.TermDeposit.interestRateTitle"), order.rate?.value],
      ...sourceAndDateFacts(order),
      [say("Số dư tài khoản trước khi gửi (đ)", "Balance before (d)"), formatAmount(before)],
      sumFact(addedSum(order)),
      [
        say("Số dư tài khoản sau khi gửi (đ)", "Balance afterwards (d)"),
        formatAmount(before === undefined ? undefined : before + amount),
      ],
      [getText("bankService.savings.TermDeposit.Interestreceivingperiod"), interestPaymentText("CK")],
    ],
  });
}

const addedSum = ({ amount }: TopUpOrder): Sum => ({
  label: getText("bankService.savings.TermDeposit.viewinfo.depositAmountAdd"),
  amount: formatAmount(amount),
});

const ownerFacts = ({ owner, pot }: TopUpOrder): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.owner"), owner],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), pot.accountNo],
];

/** Returns the fact on the interest rate for the added money. */
export const appliedRateFact = (rate?: string): Fact => [say("Lãi suất áp dụng (%/năm)", "Rate on what is added (%/year)"), rate];

const sourceAndDateFacts = ({ pot, source }: TopUpOrder): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.accountTC"), source.sourceDisplayName],
  [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), pot.openDate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), pot.endDate],
];

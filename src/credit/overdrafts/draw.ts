import { runTransaction } from "../../backend/transaction.ts";
import { withoutEmptyFields } from "../../core/answer.ts";
import type { Service } from "../../core/service.ts";
import { fetchWalletAccounts, findPrimaryAccounts } from "../../funds/customerAccounts.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank, factSection } from "../../screen/facts.ts";
import { clearElement, readAmountField } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { labelledHourFirst, writeReceipt } from "../../screen/receipt.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { fillCreditForm } from "../creditDetail.ts";
import { makeOtpStep } from "../transactions.ts";
import { detailsHeading, leftToDrawLabel, overdraftFacts } from "./facts.ts";
import type { ChangedOverdraft, Overdraft } from "./functions.ts";
import { type ListDefinition, type ListPage, openOverdraftList } from "./list.ts";

const VIEW = "view/bank-service/overdraft/withdraw";
const PAGE = "detailOverDraft_withdraw";
const RECEIPT = "successOverDraft_withdraw";

const drawingList: ListDefinition = {
  view: VIEW,
  page: "queryOverDraft",
  productCode: "WITHDRAWAL_OVD",
  labels: () => ({
    number: getText("loanInfo.account"),
    limit: say("Số tiền vay được cấp", "Loan amount granted"),
    ends: say("Ngày hết hạn", "Expires on"),
  }),
  note: () =>
    say(
      "Quý khách bấm vào số tài khoản vay để xem chi tiết khoản vay.",
      "Tap a loan account number to see the details of the loan.",
    ),
  open: openDrawingForm,
};

/** Opens the list of the customer's overdrafts. A tap on one opens the form for drawing money from it into the wallet. */
export const openOverdraftsToDraw = (service: Service): void => openOverdraftList(drawingList, service);

/** The drawing of money from an overdraft, as the customer confirms it. */
interface Drawing {
  categoryCode: string;
  overdraft: Overdraft;
  amount: number;
  /** The number of the wallet account that the money goes to. */
  wallet: string;
  /** The day on which the bank books the drawing, dd/MM/yyyy. */
  workingDate?: string;
}

/** Opens the form on which the customer enters how much to draw. The money goes to the wallet's primary account. */
function openDrawingForm(overdraft: Overdraft, { visit, categoryCode, list }: ListPage): void {
  fetchWalletAccounts(visit, { categoryCode }, (accounts) => {
    const wallet = findPrimaryAccounts(accounts).at(-1)?.accountNo ?? "";
    fillCreditForm(PAGE, leftToDrawLabel(), overdraft.ovdAvailable, [
      ...factsOf(overdraft),
      [getText("loanInfo.availabel"), amountOrBlank(overdraft.ovdUtilisation)],
      [leftToDrawLabel(), amountOrBlank(overdraft.ovdAvailable)],
    ]);
    clearElement(`#${PAGE}_amountToPay`);
    changePage(PAGE);
    bindClick(`#${PAGE}_tiepTuc`, () => {
      const amount = readAmountField(`#${PAGE}_amountToPay`);
      const left = readMoney(overdraft.ovdAvailable);
      if (!amount) popUp(getText("bankService.time.chuaNhapSoTien"));
      else if (left === undefined) popUp(getText("mes.service_error"));
      else if (amount > left) {
        popUp(say("Số tiền vượt quá hạn mức sử dụng", "The amount is above what is left of your limit"));
      } else drawOnOverdraft({ categoryCode, overdraft, amount, wallet, workingDate: list.coreWorkingDate });
    });
  });
}

/** Draws money from an overdraft into the wallet: asks the customer for the OTP, sends the order and opens the receipt. */
function drawOnOverdraft(order: Drawing): void {
  const headerOf = ({ categoryCode }: Drawing) => ({ categoryCode, productCode: "WITHDRAWAL_OVD", sourceType: "" }) as const;
  runTransaction(order, {
    initiate: "initReceiveOverdraftAccount",
    makeRequest(drawn) {
      const accountNo = drawn.overdraft.ovdAccountNo ?? "";
      const ovdAmount = String(drawn.amount);
      return { header: headerOf(drawn), accountEwallet: drawn.wallet, accountNo, ovdAmount };
    },
    signed: ({ ovdAmount, accountEwallet, accountNo }) => [ovdAmount, accountEwallet, accountNo],
    summary: ({ overdraft, amount }) => ({
      title: `${say("Rút tiền thấu chi từ", "Money drawn on")} ${overdraft.ovdAccountNo}`,
      sum: amount,
    }),
    otpStep: makeOtpStep,
    commit: "confirmReceiveOverdraftAccount",
    makeCommit: ({ otp, transId }, drawn) => ({ header: { ...headerOf(drawn), transId }, otp }),
    receiptPage: RECEIPT,
    receiptTime: labelledHourFirst,
    fillReceipt: writeDrawingReceipt,
  });
}

function writeDrawingReceipt(overdraft: ChangedOverdraft, { overdraft: before, amount, workingDate }: Drawing): void {
  const drawn = {
    label: say("Số tiền chuyển về Ví lần này (đ)", "Moved to the wallet now (d)"),
    amount: amountOrBlank(overdraft.ovdTransfer || amount),
  };
  writeReceipt(RECEIPT, {
    title: say("Chúc mừng Quý khách đã thực hiện giao dịch thành công", "The money is in your wallet"),
    sum: drawn,
    sections: [
      factSection(detailsHeading(), [
        ...factsOf({ ...before, ...withoutEmptyFields(overdraft) }),
        [getText("bankService.loan.transfer.ngaythuchienrutienvevi"), workingDate],
        [drawn.label, drawn.amount],
        [getText("loanInfo.availabel"), amountOrBlank(overdraft.ovdLimitCurrent)],
        [
          say("Số tiền gốc lãi phải trả dự kiến tại ngày đến hạn (đ)", "Principal and interest to pay on the last day (d)"),
          amountOrBlank(overdraft.ovdPayAmount),
        ],
      ]),
    ],
  });
}

const factsOf = (overdraft: Overdraft) => overdraftFacts(overdraft, { rate: getText("b.loan.open.interestLoan") });

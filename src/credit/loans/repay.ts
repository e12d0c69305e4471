import { startVisit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { type ChosenSource, whenBalanceChecked } from "../../funds/picker.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { amountOrBlank } from "../../screen/facts.ts";
import { clearElement, readAmountField } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { fillCreditForm } from "../creditDetail.ts";
import { makeLoanItem, makeLoanLabels, makeNote, openCreditList } from "../creditList.ts";
import { fetchCustomerFileNumber } from "./customerFileNumber.ts";
import type { Loan, RepaymentProduct } from "./functions.ts";
import { interestFact, loanFacts } from "./loanFacts.ts";
import { customerFact, openRepaymentConfirmation } from "./repaymentConfirmation.ts";
import { textsFor } from "./repaymentTexts.ts";

const VIEW = "view/bank-service/Loan/tranfer";
const LIST = "payListLoanPage";
const PAGE = "payDetailLoanPage";

/** The codes of the service with which the customer repays a loan. `productCode` says whether in part or in full. */
export interface RepaymentCodes {
  categoryCode: string;
  productCode: RepaymentProduct;
}

/** Opens the list of the customer's loans, to repay one. With the category "D_LOAN_TRANFER" they repay a part, otherwise the whole loan. */
export function openLoansToRepay(service: Service): void {
  const visit = startVisit(LIST);
  const { categoryCode = "" } = service;
  const codes = { categoryCode, productCode: categoryCode === "D_LOAN_TRANFER" ? "PAYMENT_LOAN" : "REDEEM_LOAN" } as const;
  const { dueLabel, note } = textsFor(codes.productCode);
  const makeItem = (loan: Loan) => makeLoanItem(loan, { ...makeLoanLabels(), ends: dueLabel }, () => openRepayment(loan, codes));
  loadView(VIEW, () =>
    fetchCustomerFileNumber(visit, codes, (cifNo) =>
      visit.ask(
        "loanViewDetailLoanInfo",
        { header: codes, cifNo },
        {
          done: ({ loanAccountQuery, totalAmount }) =>
            openCreditList(LIST, {
              items: toArray(loanAccountQuery).map(makeItem),
              note: makeNote(note),
              total: { label: say("Tổng số tiền đã vay (đ)", "Total borrowed (d)"), amount: totalAmount },
            }),
        },
      ),
    ),
  );
}

/** Opens the form for repaying a loan of native's own list: a part of it for the category "D_LOAN_TRANFER", otherwise all of it. */
export function openRepaymentFromNative({ categoryCode = "" }: Service, loan: Loan): void {
  openRepayment(loan, { categoryCode, productCode: categoryCode.includes("D_LOAN_TRANFER") ? "PAYMENT_LOAN" : "REDEEM_LOAN" });
}

/** Opens the form for repaying a loan from an account that the customer picks. `codes.productCode` says whether in part or in full. */
export function openRepayment(loan: Loan, codes: RepaymentCodes): void {
  const visit = startVisit(PAGE);
  const isFullRepayment = codes.productCode === "REDEEM_LOAN";
  loadView(VIEW, () => {
    fillRepaymentForm(loan, isFullRepayment);
    clearElement(`#${PAGE}_amount`);
    showIf(`#${PAGE}_amountField`, !isFullRepayment);
    setTitle(PAGE, textsFor(codes.productCode).title);
    changePage(PAGE);
    showAccountPicker(visit, PAGE, codes);
    bindClick(`#${PAGE}_tieptuc`, () => {
      const amount = isFullRepayment ? readMoney(loan.totalPrinAmount) : readAmountField(`#${PAGE}_amount`);
      whenBalanceChecked(PAGE, amount ?? 0, (source) => {
        const problem = repaymentProblem(loan, amount, source, textsFor(codes.productCode).action);
        if (problem || !amount) popUp(problem);
        else openRepaymentConfirmation({ ...codes, loan, amount, source });
      });
    });
  });
}

function fillRepaymentForm(loan: Loan, isFullRepayment: boolean): void {
  const [label, amount] = isFullRepayment
    ? [say("Gốc, lãi khoản vay phải trả đến hiện tại (đ)", "Principal and interest to pay today (d)"), loan.totalPrinAmount]
    : [getText("bankService.loan.open.tableth.amountLoan"), loan.principalOutAmount];
  fillCreditForm(PAGE, label, amount, [
    customerFact(),
    ...loanFacts(loan),
    interestFact(loan),
    [label, isFullRepayment && amountOrBlank(amount)],
  ]);
}

function repaymentProblem(loan: Loan, amount = 0, { availableBalance = 0 }: ChosenSource, action: string): string | undefined {
  const owed = readMoney(loan.totalPrinAmount);
  if (availableBalance <= 0) {
    return say(`Số dư tài khoản không đủ để thực hiện ${action}`, `The balance is too low to ${action}`);
  }
  if (amount <= 0) return say(`Quý khách chưa nhập số tiền đề nghị ${action}`, `You have not entered the amount to ${action}`);
  if (amount > availableBalance) {
    return say("Thẻ/Tài khoản nguồn không đủ tiền.", "The card or account doesn't hold enough.");
  }
  if (owed !== undefined && amount > owed) {
    return say(`Số tiền đề nghị ${action} lớn hơn số tiền đã vay`, `The amount to ${action} is more than you owe`);
  }
}

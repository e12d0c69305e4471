import { showFailure } from "../../backend/failures.ts";
import type { Answer, AnyAnswer } from "../../backend/functions.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { DIALOG_MODE, UITYPE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { makeLoanItem, makeLoanLabels, makeOverdraftItem, openCreditList } from "../creditList.ts";
import { withoutMinusSign } from "../overdrafts/facts.ts";
import type { Overdraft } from "../overdrafts/functions.ts";
import { openOverdraftDetails } from "../overdrafts/inquiry.ts";
import type { ListPage } from "../overdrafts/list.ts";
import { openClosingNotice, openOverdraftRepayment } from "../overdrafts/repay.ts";
import { fetchCustomerFileNumber } from "./customerFileNumber.ts";
import type { Loan, RepaymentProduct } from "./functions.ts";
import { loanDetailsNote, openLoanDetails } from "./inquiry.ts";
import { openLoanForm } from "./open/loanForm.ts";
import { openRepayment } from "./repay.ts";
import { textsFor } from "./repaymentTexts.ts";

const PAGE = "listAccountLoanAndOvd";

/**
 * Opens the list of the customer's loans and overdrafts. `service.uiType` decides what a tap on one opens: its details (`LOAN_QUERY` of
 * `UITYPE`), the form for repaying it (`LOAN_TRANFER`) or, in a list without overdrafts, for repaying it in full (`LOAN_REDEEM`).
 */
export function openLoansAndOverdrafts(service: Service): void {
  const visit = startVisit(PAGE);
  const { categoryCode = "" } = service;
  loadView("view/bank-service/Loan/listLoanAndOvd", () =>
    fetchCustomerFileNumber(visit, { categoryCode, productCode: "" }, (cifNo) =>
      visit.ask(
        "queryLoanAndOverDrafts",
        { header: { categoryCode, productCode: "" }, cifNo },
        { signed: [cifNo], dialog: DIALOG_MODE.HIDDEN, done: (answer) => openList(visit, service, answer), failed: offerLoan },
      ),
    ),
  );
}

/** What a tap on a loan and on an overdraft opens. Without `openOverdraft` the list has no overdrafts. */
interface TapActions {
  openLoan(loan: Loan, listPage: ListPage): void;
  openOverdraft?(overdraft: Overdraft, listPage: ListPage): void;
}

const showUnknownService = () => popUp(say("Chức năng không tồn tại trên hệ thống", "There is no such service"));

/** Returns the tap action that opens the form for repaying a loan, in part or in full. */
const makeRepaymentAction =
  (productCode: RepaymentProduct): TapActions["openLoan"] =>
  (loan, { categoryCode }) =>
    openRepayment(loan, { categoryCode, productCode });

/** The tap actions by the service's `uiType`. Overdrafts can't be closed in the app. */
const TAP_ACTIONS: Record<string, TapActions | undefined> = {
  [UITYPE.LOAN_QUERY]: { openLoan: openLoanDetails, openOverdraft: openOverdraftDetails },
  [UITYPE.LOAN_TRANFER]: {
    openLoan: makeRepaymentAction("PAYMENT_LOAN"),
    openOverdraft: (overdraft, page) => openOverdraftRepayment(overdraft, { ...page, categoryCode: "D_OVERDRAFT_PAYMENT" }),
  },
  [UITYPE.LOAN_REDEEM]: { openLoan: makeRepaymentAction("REDEEM_LOAN") },
};

const UNKNOWN_SERVICE: TapActions = { openLoan: showUnknownService, openOverdraft: showUnknownService };

function openList(visit: Visit, service: Service, answer: Answer<"queryLoanAndOverDrafts">): void {
  const { loanQueryResponse, overdraftQueryResponse = {} } = answer;
  const loans = toArray(loanQueryResponse?.loanAccountQuery);
  const overdrafts = toArray(overdraftQueryResponse.listOverDraft);
  const { categoryCode = "", title = "" } = service;
  const listPage = { visit, categoryCode, title, list: overdraftQueryResponse };
  const { openLoan, openOverdraft } = TAP_ACTIONS[service.uiType ?? ""] ?? UNKNOWN_SERVICE;
  if (!openOverdraft && loans.length === 0 && overdrafts.length > 0) return openClosingNotice(textsFor("REDEEM_LOAN").title);

  // For an empty list the bank sends no total. If records come without their total, the sum is unknown
  const owedOn = (records: object[], amount: unknown) => (records.length > 0 ? (readMoney(amount) ?? Number.NaN) : 0);
  const total =
    owedOn(loans, loanQueryResponse?.totalAmount) +
    owedOn(overdrafts, withoutMinusSign(overdraftQueryResponse.ovdTotalUtilisation));
  // In this list overdrafts have the labels of loans
  const labels = { ...makeLoanLabels(), limit: getText("ovdInfo.info_2") };
  openCreditList(PAGE, {
    customerName: user().customer.customerName || overdrafts[0]?.ovdOwner || "",
    items: [
      ...(openOverdraft
        ? overdrafts.map((overdraft) => makeOverdraftItem(overdraft, labels, () => openOverdraft(overdraft, listPage)))
        : []),
      ...loans.map((loan) =>
        makeLoanItem({ ...loan, interestRate: loan.interestRate || "_" }, labels, () => openLoan(loan, listPage)),
      ),
    ],
    note: loanDetailsNote(),
    total: loans.length > 0 ? { label: getText("loanInfo.info_22_total"), amount: total } : undefined,
  });
}

/** Offers a loan to a customer who owes nothing, if the bank suggests it. Shows any other failure as usual. */
function offerLoan(answer?: AnyAnswer, problem?: unknown): void {
  if (answer?.resultCode !== "CONFIRM_TO_OPEN_LOAN") return showFailure(answer, problem);
  const name = getText("bankService.loan.open.title");
  confirm(answer.resultDesc, {
    label: name,
    handler: () => openLoanForm({ categoryCode: "D_OPEN_LOANS", uiType: UITYPE.LOAN_CREATE, name, title: name }),
    labelClose: getText("common.close"),
  });
}

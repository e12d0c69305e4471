import { showFailure } from "../../backend/failures.ts";
import type { Answer, Reply } from "../../backend/functions.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { DIALOG_MODE, UITYPE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { makeLoanCard, makeLoanCardTitles, makeOverdraftCard, openCreditList } from "../creditList.ts";
import { withoutMinusSign } from "../overdrafts/facts.ts";
import type { Overdraft } from "../overdrafts/functions.ts";
import { openOverdraftDetails } from "../overdrafts/inquiry.ts";
import type { OpenedList } from "../overdrafts/list.ts";
import { openClosingNotice, openOverdraftRepayment } from "../overdrafts/repay.ts";
import { askCustomerFileNumber } from "./customerFileNumber.ts";
import type { Loan, RepaymentProduct } from "./functions.ts";
import { loanDetailsNote, openLoanDetails } from "./inquiry.ts";
import { openLoanForm } from "./open/loanForm.ts";
import { openRepayment } from "./repay.ts";
import { repaymentTexts } from "./repaymentTexts.ts";

const PAGE = "listAccountLoanAndOvd";

/**
 * Opens the list of all that the customer owes: loans on deposits, and overdrafts. A tap opens details, repayment or settlement, depending
 * on the entry's `uiType`.
 */
export function openAllCredit(service: Service): void {
  const visit = startVisit(PAGE);
  const { categoryCode = "" } = service;
  loadPage("view/bank-service/Loan/listLoanAndOvd", () =>
    askCustomerFileNumber(visit, { categoryCode, productCode: "" }, (cifNo) =>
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
  openLoan(loan: Loan, opened: OpenedList): void;
  openOverdraft?(overdraft: Overdraft, opened: OpenedList): void;
}

const showUnknownService = () => popUp(say("Chức năng không tồn tại trên hệ thống", "There is no such service"));

/** Returns a tap action that opens the repayment form of a loan, for a part of it or for all. */
const openRepaymentAs =
  (productCode: RepaymentProduct): TapActions["openLoan"] =>
  (loan, { categoryCode }) =>
    openRepayment(loan, { categoryCode, productCode });

/** The tap actions by the `uiType` for which the list was opened. Overdrafts can't be settled in the app. */
const TAP_ACTIONS: Record<string, TapActions | undefined> = {
  [UITYPE.LOAN_QUERY]: { openLoan: openLoanDetails, openOverdraft: openOverdraftDetails },
  [UITYPE.LOAN_TRANFER]: {
    openLoan: openRepaymentAs("PAYMENT_LOAN"),
    openOverdraft: (overdraft, opened) => openOverdraftRepayment(overdraft, { ...opened, categoryCode: "D_OVERDRAFT_PAYMENT" }),
  },
  [UITYPE.LOAN_REDEEM]: { openLoan: openRepaymentAs("REDEEM_LOAN") },
};

const UNKNOWN_SERVICE: TapActions = { openLoan: showUnknownService, openOverdraft: showUnknownService };

function openList(visit: Visit, service: Service, answer: Answer<"queryLoanAndOverDrafts">): void {
  const { loanQueryResponse, overdraftQueryResponse = {} } = answer;
  const loans = toArrayObject(loanQueryResponse?.loanAccountQuery);
  const overdrafts = toArrayObject(overdraftQueryResponse.listOverDraft);
  const { categoryCode = "", title = "" } = service;
  const opened = { visit, categoryCode, title, list: overdraftQueryResponse };
  const { openLoan, openOverdraft } = TAP_ACTIONS[service.uiType ?? ""] ?? UNKNOWN_SERVICE;
  if (!openOverdraft && loans.length === 0 && overdrafts.length > 0)
    return openClosingNotice(repaymentTexts("REDEEM_LOAN").title);

  // Without records the bank sends no total, and it counts as 0. If it is missing beside records, the sum is unknown
  const owedOn = (records: object[], amount: unknown) => (records.length > 0 ? (readMoney(amount) ?? Number.NaN) : 0);
  const total =
    owedOn(loans, loanQueryResponse?.totalAmount) +
    owedOn(overdrafts, withoutMinusSign(overdraftQueryResponse.ovdTotalUtilisation));
  // In this list overdrafts have the labels of loans
  const titles = { ...makeLoanCardTitles(), limit: getText("ovdInfo.info_2") };
  openCreditList(PAGE, {
    owner: user().customer.customerName || overdrafts[0]?.ovdOwner || "",
    cards: [
      ...(openOverdraft
        ? overdrafts.map((overdraft) => makeOverdraftCard(overdraft, titles, () => openOverdraft(overdraft, opened)))
        : []),
      ...loans.map((loan) =>
        makeLoanCard({ ...loan, interestRate: loan.interestRate || "_" }, titles, () => openLoan(loan, opened)),
      ),
    ],
    note: loanDetailsNote(),
    total: loans.length > 0 ? { label: getText("loanInfo.info_22_total"), amount: total } : undefined,
  });
}

/** Asks a customer who owes nothing whether to open a loan, if the bank suggests it. Shows any other failure as usual. */
function offerLoan(answer?: Reply, problem?: unknown): void {
  if (answer?.resultCode !== "CONFIRM_TO_OPEN_LOAN") return showFailure(answer, problem);
  const name = getText("bankService.loan.open.title");
  confirm(answer.resultDesc, {
    label: name,
    handler: () => openLoanForm({ categoryCode: "D_OPEN_LOANS", uiType: UITYPE.LOAN_CREATE, name, title: name }),
    labelClose: getText("common.close"),
  });
}

import { showFailure } from "../../backend/failures.ts";
import type { Answer, Reply } from "../../backend/functions.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { DIALOG_MODE, UITYPE } from "../../core/constants.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { loanCard, loanTitles, overdraftCard, showCreditList } from "../creditList.ts";
import { unsigned } from "../overdrafts/facts.ts";
import type { Overdraft } from "../overdrafts/functions.ts";
import { showOverdraft } from "../overdrafts/inquiry.ts";
import type { OpenedList } from "../overdrafts/list.ts";
import { openOverdraftRepayment, showCloseNotice } from "../overdrafts/repay.ts";
import { withCustomerFile } from "./file.ts";
import type { Loan, RepaymentProduct } from "./functions.ts";
import { showLoan, tapForDetails } from "./inquiry.ts";
import { openLoanWish } from "./open/openLoan.ts";
import { openRepayment } from "./repay.ts";
import { wordsOf } from "./repaymentWords.ts";

const PAGE = "listAccountLoanAndOvd";

/** All that the customer owes: loans on deposits and overdrafts. What a tap leads to depends on the service. */
export function openAllCredit(entry: RouteEntry): void {
  const visit = startVisit(PAGE);
  const { categoryCode = "" } = entry;
  loadPage("view/bank-service/Loan/listLoanAndOvd", () =>
    withCustomerFile(visit, { categoryCode, productCode: "" }, (cifNo) =>
      visit.ask(
        "queryLoanAndOverDrafts",
        { header: { categoryCode, productCode: "" }, cifNo },
        { signed: [cifNo], dialog: DIALOG_MODE.HIDDEN, done: (answer) => showAll(visit, entry, answer), failed: offerLoan },
      ),
    ),
  );
}

/** What a tap leads to, by the service that the list was opened for. Only pledged loans can be settled here. */
interface Service {
  openLoan(loan: Loan, opened: OpenedList): void;
  openOverdraft?(overdraft: Overdraft, opened: OpenedList): void;
}

const sayUnknownService = () => popUp(say("Chức năng không tồn tại trên hệ thống", "There is no such service"));
const repayAs =
  (productCode: RepaymentProduct): Service["openLoan"] =>
  (loan, { categoryCode }) =>
    openRepayment(loan, { categoryCode, productCode });

const SERVICES: Record<string, Service | undefined> = {
  [UITYPE.LOAN_QUERY]: { openLoan: showLoan, openOverdraft: showOverdraft },
  [UITYPE.LOAN_TRANFER]: {
    openLoan: repayAs("PAYMENT_LOAN"),
    openOverdraft: (overdraft, opened) => openOverdraftRepayment(overdraft, { ...opened, categoryCode: "D_OVERDRAFT_PAYMENT" }),
  },
  [UITYPE.LOAN_REDEEM]: { openLoan: repayAs("REDEEM_LOAN") },
};

const UNKNOWN: Service = { openLoan: sayUnknownService, openOverdraft: sayUnknownService };

function showAll(visit: Visit, entry: RouteEntry, answer: Answer<"queryLoanAndOverDrafts">): void {
  const { loanQueryResponse, overdraftQueryResponse = {} } = answer;
  const loans = toArrayObject(loanQueryResponse?.loanAccountQuery);
  const overdrafts = toArrayObject(overdraftQueryResponse.listOverDraft);
  const { categoryCode = "", title = "" } = entry;
  const opened = { visit, categoryCode, title, list: overdraftQueryResponse };
  const { openLoan, openOverdraft } = SERVICES[entry.uiType ?? ""] ?? UNKNOWN;
  if (!openOverdraft && loans.length === 0 && overdrafts.length > 0) return showCloseNotice(wordsOf("REDEEM_LOAN").title);

  // Where there are no records there is no total either. One that is missing beside them isn't known
  const owedOn = (records: object[], amount: unknown) => (records.length > 0 ? (readMoney(amount) ?? Number.NaN) : 0);
  const total =
    owedOn(loans, loanQueryResponse?.totalAmount) + owedOn(overdrafts, unsigned(overdraftQueryResponse.ovdTotalUtilisation));
  // Overdrafts stand under the titles of loans
  const titles = { ...loanTitles(), limit: getText("ovdInfo.info_2") };
  showCreditList(PAGE, {
    owner: user().customer.customerName || overdrafts[0]?.ovdOwner || "",
    cards: [
      ...(openOverdraft
        ? overdrafts.map((overdraft) => overdraftCard(overdraft, titles, () => openOverdraft(overdraft, opened)))
        : []),
      ...loans.map((loan) => loanCard({ ...loan, interestRate: loan.interestRate || "_" }, titles, () => openLoan(loan, opened))),
    ],
    note: tapForDetails(),
    total: loans.length > 0 ? { label: getText("loanInfo.info_22_total"), amount: total } : undefined,
  });
}

/** Whoever owes nothing may be offered a loan. */
function offerLoan(answer?: Reply, problem?: unknown): void {
  if (answer?.resultCode !== "CONFIRM_TO_OPEN_LOAN") return showFailure(answer, problem);
  const name = getText("bankService.loan.open.title");
  confirm(answer.resultDesc, {
    label: name,
    handler: () => openLoanWish({ categoryCode: "D_OPEN_LOANS", uiType: UITYPE.LOAN_CREATE, name, title: name }),
    labelClose: getText("common.close"),
  });
}

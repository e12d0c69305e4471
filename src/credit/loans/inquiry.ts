import { startVisit } from "../../backend/visit.ts";
import type { SafeHtml } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { isEmpty, toArray } from "../../core/values.ts";
import { amountOrBlank, factSection } from "../../screen/facts.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDetailPage } from "../creditDetail.ts";
import { makeLoanItem, makeLoanLabels, makeNote, openCreditList } from "../creditList.ts";
import { fetchCustomerFileNumber } from "./customerFileNumber.ts";
import type { Loan } from "./functions.ts";
import { loanFacts } from "./loanFacts.ts";

const PAGE = "listAccountLoan";
const VIEW = "view/bank-service/Loan/query";

/** Opens the list of the customer's loans that are secured by deposits. A tap on a loan opens its details. */
export function openLoans(service: Service): void {
  const visit = startVisit(PAGE);
  const header = { categoryCode: service.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  loadView(VIEW, () =>
    fetchCustomerFileNumber(visit, header, (cifNo) =>
      visit.ask(
        "loanViewDetailLoanInfo",
        { header, cifNo },
        {
          done: ({ loanAccountQuery, totalAmount }) =>
            openCreditList(PAGE, {
              items: toArray(loanAccountQuery).map((loan) => makeLoanItem(loan, makeLoanLabels(), () => openLoanDetails(loan))),
              total: { label: getText("loanInfo.info_22_total"), amount: totalAmount },
              note: loanDetailsNote(),
            }),
        },
      ),
    ),
  );
}

/** Returns a note that tells the customer to tap a loan's number for its details. */
export const loanDetailsNote = (): SafeHtml =>
  makeNote(
    say(
      "Quý khách bấm vào số tài khoản vay để xem chi tiết khoản vay",
      "Tap a loan account number to see the details of the loan",
    ),
  );

/** Opens the page with the details of a loan, all taken from `loan`. */
export function openLoanDetails(loan: Loan): void {
  const { totalLoanExpectedAmount } = loan;
  loadView(VIEW, () =>
    openDetailPage(
      "detailAccountLoan",
      factSection(getText("loanInfo.infoLoan"), [
        ...loanFacts(loan),
        [
          say("Số tiền phải trả đến ngày đáo hạn khoản vay (đ)", "To pay by the due date (d)"),
          !isEmpty(totalLoanExpectedAmount) && amountOrBlank(totalLoanExpectedAmount),
        ],
      ]),
    ),
  );
}

import { startVisit } from "../../backend/visit.ts";
import type { Safe } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { isEmptyObj, toArrayObject } from "../../core/values.ts";
import { amountOrBlank, factSection } from "../../screen/facts.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDetailPage } from "../creditDetail.ts";
import { makeLoanCard, makeLoanCardTitles, makeNote, openCreditList } from "../creditList.ts";
import { askCustomerFileNumber } from "./customerFileNumber.ts";
import type { Loan } from "./functions.ts";
import { loanFacts } from "./loanFacts.ts";

const PAGE = "listAccountLoan";
const VIEW = "view/bank-service/Loan/query";

/** Opens the list of the customer's loans on deposits, without overdrafts. Only native opens it, by name. */
export function openLoans(service: Service): void {
  const visit = startVisit(PAGE);
  const header = { categoryCode: service.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  loadPage(VIEW, () =>
    askCustomerFileNumber(visit, header, (cifNo) =>
      visit.ask(
        "loanViewDetailLoanInfo",
        { header, cifNo },
        {
          done: ({ loanAccountQuery, totalAmount }) =>
            openCreditList(PAGE, {
              cards: toArrayObject(loanAccountQuery).map((loan) =>
                makeLoanCard(loan, makeLoanCardTitles(), () => openLoanDetails(loan)),
              ),
              total: { label: getText("loanInfo.info_22_total"), amount: totalAmount },
              note: loanDetailsNote(),
            }),
        },
      ),
    ),
  );
}

/** Returns the note that a tap on a loan's number shows its details. */
export const loanDetailsNote = (): Safe =>
  makeNote(
    say(
      "Quý khách bấm vào số tài khoản vay để xem chi tiết khoản vay",
      "Tap a loan account number to see the details of the loan",
    ),
  );

/** Opens the page with the details of a loan on deposits. */
export function openLoanDetails(loan: Loan): void {
  const { totalLoanExpectedAmount } = loan;
  loadPage(VIEW, () =>
    openDetailPage(
      "detailAccountLoan",
      factSection(getText("loanInfo.infoLoan"), [
        ...loanFacts(loan),
        [
          say("Số tiền phải trả đến ngày đáo hạn khoản vay (đ)", "To pay by the due date (d)"),
          !isEmptyObj(totalLoanExpectedAmount) && amountOrBlank(totalLoanExpectedAmount),
        ],
      ]),
    ),
  );
}

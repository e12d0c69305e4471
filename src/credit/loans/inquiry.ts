import { startVisit } from "../../backend/visit.ts";
import type { Safe } from "../../core/markup.ts";
import type { RouteEntry } from "../../core/service.ts";
import { isEmptyObj, toArrayObject } from "../../core/values.ts";
import { amountIn, factSection } from "../../screen/facts.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText, say } from "../../texts/texts.ts";
import { showDetail } from "../creditDetail.ts";
import { loanCard, loanTitles, noteOf, showCreditList } from "../creditList.ts";
import { withCustomerFile } from "./file.ts";
import type { Loan } from "./functions.ts";
import { loanFacts } from "./loanFacts.ts";

const PAGE = "listAccountLoan";
const VIEW = "view/bank-service/Loan/query";

/** The loans on deposits alone, for native to open by name. */
export function openLoans(entry: RouteEntry): void {
  const visit = startVisit(PAGE);
  const header = { categoryCode: entry.categoryCode ?? "", productCode: "WITHDRAWAL_LOAN" } as const;
  loadPage(VIEW, () =>
    withCustomerFile(visit, header, (cifNo) =>
      visit.ask(
        "loanViewDetailLoanInfo",
        { header, cifNo },
        {
          done: ({ loanAccountQuery, totalAmount }) =>
            showCreditList(PAGE, {
              cards: toArrayObject(loanAccountQuery).map((loan) => loanCard(loan, loanTitles(), () => showLoan(loan))),
              total: { label: getText("loanInfo.info_22_total"), amount: totalAmount },
              note: tapForDetails(),
            }),
        },
      ),
    ),
  );
}

export const tapForDetails = (): Safe =>
  noteOf(
    say(
      "Quý khách bấm vào số tài khoản vay để xem chi tiết khoản vay",
      "Tap a loan account number to see the details of the loan",
    ),
  );

export function showLoan(loan: Loan): void {
  const { totalLoanExpectedAmount } = loan;
  loadPage(VIEW, () =>
    showDetail(
      "detailAccountLoan",
      factSection(getText("loanInfo.infoLoan"), [
        ...loanFacts(loan),
        [
          say("Số tiền phải trả đến ngày đáo hạn khoản vay (đ)", "To pay by the due date (d)"),
          !isEmptyObj(totalLoanExpectedAmount) && amountIn(totalLoanExpectedAmount),
        ],
      ]),
    ),
  );
}

import { join, type Safe, safe } from "../../../core/markup.ts";
import { amountIn, type Fact, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { perYear, showDetail } from "../../creditDetail.ts";
import type { Pledge } from "./functions.ts";

/** The deposits that secure a loan, and what each of them bears. */
export const pledgeRows = (pledges: Pledge[]): Safe =>
  join(
    headRow(
      safe`${getText("loanInfo.numberSavings")}<br>${getText("loanInfo.endDate")}`,
      leftToBorrow(),
      say("Lãi suất tiền gửi (%/năm)", "Deposit interest (%/year)"),
    ),
    ...pledges.map(({ savingsAccountNo, savingsEndDate, loanExpectedLimit, savingsRate }) =>
      listRow({
        left: savingsAccountNo,
        belowLeft: savingsEndDate,
        right: amountIn(loanExpectedLimit),
        belowRight: perYear(savingsRate),
      }),
    ),
  );

/** What can be borrowed on one deposit. */
export const showPledge = (pledge: Pledge): void =>
  showDetail("detailLoanPage", factSection(getText("b.loan.open.accountSaving"), pledgeFacts(pledge)));

/** The loans that the bank advises, each in full. */
export const showProposedLoans = (pledges: Pledge[]): void =>
  showDetail(
    "detailLoanPage2",
    ...pledges.map((pledge) =>
      factSection(pledge.savingsAccountNo ?? "", [
        ...pledgeFacts(pledge).slice(1),
        [getText("b.loan.open.amountWannaLoan"), amountIn(pledge.loanAmount)],
        [getText("bankService.loan.open.tableth.gotoDate"), pledge.expectedEndDate],
      ]),
    ),
  );

const leftToBorrow = () => say("Có thể vay (đ)", "You can borrow (d)");

const pledgeFacts = (pledge: Pledge): Fact[] => [
  [getText("b.loan.open.accountSaving"), pledge.savingsAccountNo],
  [getText("b.loan.open.maxLoanAmount"), amountIn(pledge.loanLimitAmount)],
  [getText("b.loan.open.loanAmount"), amountIn(pledge.utilisationAmount)],
  [leftToBorrow(), amountIn(pledge.loanExpectedLimit)],
  [getText("b.loan.open.interestLoan"), pledge.loanRate || "-"],
];

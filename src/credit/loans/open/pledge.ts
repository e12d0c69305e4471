import type { Signed } from "../../../backend/functions.ts";
import { type Safe, safe } from "../../../core/markup.ts";
import { amountIn, type Fact, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { showDetail } from "../../creditDetail.ts";
import type { Pledge } from "./functions.ts";

/** What stands for a pledge in a signature. */
export const namesOf = ({ loanAccountNo, loanContractCode, savingsAccountNo }: Pledge): Signed => [
  loanAccountNo,
  loanContractCode,
  savingsAccountNo,
];

/** Over a list of deposits. Not every page calls their numbers the same. */
export const pledgeHeads = (number = getText("common.account_no")): Safe =>
  headRow(safe`${number}<br>${getText("loanInfo.endDate")}`, getText("loanInfo.info_15"), getText("b.interestRateTitle"));

/** The deposits that secure a loan, and what each of them bears. */
export const pledgeRows = (pledges: Pledge[]): Safe[] =>
  pledges.map(({ savingsAccountNo, savingsEndDate, loanExpectedLimit, savingsRate }) =>
    listRow({
      left: savingsAccountNo,
      belowLeft: savingsEndDate,
      right: amountIn(loanExpectedLimit),
      belowRight: savingsRate || "-",
    }),
  );

/** What can be borrowed on one deposit. */
export const showPledge = (pledge: Pledge): void =>
  showDetail("detailLoanPage", factSection(getText("b.loan.open.accountSaving"), [...pledgeFacts(pledge), loanRate(pledge)]));

/** The loans that the bank advises, each in full. */
export const showProposedLoans = (pledges: Pledge[]): void =>
  showDetail(
    "detailLoanPage2",
    ...pledges.map((pledge, i) =>
      factSection(i === 0 ? say("Thông tin các khoản vay đề nghị", "The proposed loans") : undefined, [
        ...pledgeFacts(pledge),
        [getText("b.loan.open.amountWannaLoan"), amountIn(pledge.loanAmount)],
        loanRate(pledge),
        [getText("bankService.loan.open.tableth.gotoDate"), pledge.expectedEndDate],
      ]),
    ),
  );

const pledgeFacts = (pledge: Pledge): Fact[] => [
  [getText("b.loan.open.accountSaving"), pledge.savingsAccountNo],
  [getText("b.loan.open.maxLoanAmount"), amountIn(pledge.loanLimitAmount)],
  [getText("b.loan.open.loanAmount"), amountIn(pledge.utilisationAmount)],
  [getText("loanInfo.info_15"), amountIn(pledge.loanExpectedLimit)],
];

const loanRate = (pledge: Pledge): Fact => [getText("b.loan.open.interestLoan"), pledge.loanRate || "-"];

import type { SignedValues } from "../../../backend/functions.ts";
import { type Safe, safe } from "../../../core/markup.ts";
import { amountOrBlank, type Fact, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { openDetailPage } from "../../creditDetail.ts";
import type { Pledge } from "./functions.ts";

/** Returns the values of a deposit that native signs. */
export const signedIdsOf = ({ loanAccountNo, loanContractCode, savingsAccountNo }: Pledge): SignedValues => [
  loanAccountNo,
  loanContractCode,
  savingsAccountNo,
];

/** Returns the column titles of a list of deposits that can secure a loan. `number` is the title for the account numbers. */
export const pledgeHeadRow = (number = getText("common.account_no")): Safe =>
  headRow(safe`${number}<br>${getText("loanInfo.endDate")}`, getText("loanInfo.info_15"), getText("b.interestRateTitle"));

/** Returns the rows of a list of deposits, each with the amount that can still be borrowed on it. */
export const pledgeRows = (pledges: Pledge[]): Safe[] =>
  pledges.map(({ savingsAccountNo, savingsEndDate, loanExpectedLimit, savingsRate }) =>
    listRow({
      left: savingsAccountNo,
      belowLeft: savingsEndDate,
      right: amountOrBlank(loanExpectedLimit),
      belowRight: savingsRate || "-",
    }),
  );

/** Opens the page that says how much can be borrowed on a deposit. */
export const openPledgeDetails = (pledge: Pledge): void =>
  openDetailPage(
    "detailLoanPage",
    factSection(getText("b.loan.open.accountSaving"), [...pledgeFacts(pledge), loanRateFact(pledge)]),
  );

/** Opens the page with the details of all loans that the bank proposes. */
export const openProposedLoanDetails = (pledges: Pledge[]): void =>
  openDetailPage(
    "detailLoanPage2",
    ...pledges.map((pledge, i) =>
      factSection(i === 0 ? say("Thông tin các khoản vay đề nghị", "The proposed loans") : undefined, [
        ...pledgeFacts(pledge),
        [getText("b.loan.open.amountWannaLoan"), amountOrBlank(pledge.loanAmount)],
        loanRateFact(pledge),
        [getText("bankService.loan.open.tableth.gotoDate"), pledge.expectedEndDate],
      ]),
    ),
  );

const pledgeFacts = (pledge: Pledge): Fact[] => [
  [getText("b.loan.open.accountSaving"), pledge.savingsAccountNo],
  [getText("b.loan.open.maxLoanAmount"), amountOrBlank(pledge.loanLimitAmount)],
  [getText("b.loan.open.loanAmount"), amountOrBlank(pledge.utilisationAmount)],
  [getText("loanInfo.info_15"), amountOrBlank(pledge.loanExpectedLimit)],
];

const loanRateFact = (pledge: Pledge): Fact => [getText("b.loan.open.interestLoan"), pledge.loanRate || "-"];

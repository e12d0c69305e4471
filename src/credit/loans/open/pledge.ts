import type { SignedValues } from "../../../backend/functions.ts";
import { type SafeHtml, safe } from "../../../core/markup.ts";
import { amountOrBlank, type Fact, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { openDetailPage } from "../../creditDetail.ts";
import type { Pledge } from "./functions.ts";

/** Returns the numbers of a deposit and its loan for `signed` of a request for a loan. The bank expects other values there, too. */
export const idsToSign = ({ loanAccountNo, loanContractCode, savingsAccountNo }: Pledge): SignedValues => [
  loanAccountNo,
  loanContractCode,
  savingsAccountNo,
];

/** Returns the column titles of a list of deposits that can secure a loan. `numberTitle` stands above their numbers. */
export const pledgeHeadRow = (numberTitle = getText("common.account_no")): SafeHtml =>
  headRow(safe`${numberTitle}<br>${getText("loanInfo.endDate")}`, getText("loanInfo.info_15"), getText("b.interestRateTitle"));

/** Returns a row of a list for each deposit, with the amount that can still be borrowed on it. */
export const pledgeRows = (pledges: Pledge[]): SafeHtml[] =>
  pledges.map(({ savingsAccountNo, savingsEndDate, loanExpectedLimit, savingsRate }) =>
    listRow({
      left: savingsAccountNo,
      belowLeft: savingsEndDate,
      right: amountOrBlank(loanExpectedLimit),
      belowRight: savingsRate || "-",
    }),
  );

/** Opens the page that shows how much can be borrowed on a deposit. Load the page's view first. */
export const openPledgeDetails = (pledge: Pledge): void =>
  openDetailPage("detailLoanPage", factSection(getText("b.loan.open.accountSaving"), [...pledgeFacts(pledge), rateFact(pledge)]));

/** Opens the page with the details of the loans that the bank proposes, one on each deposit. Load the page's view first. */
export const openProposedLoanDetails = (pledges: Pledge[]): void =>
  openDetailPage(
    "detailLoanPage2",
    ...pledges.map((pledge, i) =>
      factSection(i === 0 ? say("Thông tin các khoản vay đề nghị", "The proposed loans") : undefined, [
        ...pledgeFacts(pledge),
        [getText("b.loan.open.amountWannaLoan"), amountOrBlank(pledge.loanAmount)],
        rateFact(pledge),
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

const rateFact = (pledge: Pledge): Fact => [getText("b.loan.open.interestLoan"), pledge.loanRate || "-"];

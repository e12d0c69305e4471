import type { Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { joinHtml } from "../../../core/markup.ts";
import { toArray } from "../../../core/values.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { writeValue } from "../../../screen/fields/fields.ts";
import { groupRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { openLoanProposal } from "./loanProposal.ts";
import { idsToSign, pledgeHeadRow, pledgeRows } from "./pledge.ts";
import { showLoanFailure } from "./refusal.ts";
import { sortByEarliestEnd, sortByLatestEnd, totalLoanLimit, type WantedLoan } from "./wantedLoan.ts";

const PAGE = "openLoanPage2";
/** The topic of the request for advice. Its answer is dropped once the customer has ticked other deposits. */
export const ADVICE = "advice";

/** Asks the bank to propose loans and opens the page with them. If the customer chose no deposits, they first see the bank's choice. */
export function fetchAdviceAndOpenProposal({ visit, header }: { visit: Visit; header: LoanHeader }, wanted: WantedLoan): void {
  const { repaymentDate, chosen } = wanted;
  const amount = String(wanted.amount);
  const loanAccounts = sortByLatestEnd(chosen);
  const isChosen = chosen.length > 0;
  visit.ask(
    "loanAdvisoryLoan",
    { header, loanAmount: amount, loanExpectedDate: repaymentDate, loanAccounts, ...(isChosen && { advType: "1" as const }) },
    {
      signed: [isChosen ? "1" : "", repaymentDate, amount, ...loanAccounts.flatMap(idsToSign)],
      topic: ADVICE,
      dialog: DIALOG_MODE.HIDDEN,
      done(advice) {
        const openProposal = (loanAccount = advice.loanAccount) =>
          openLoanProposal({ visit, header, repaymentDate }, { ...advice, loanAccount });
        if (isChosen) openProposal();
        else openAdvisedDeposits(wanted, sortByEarliestEnd(toArray(advice.loanAccount)), openProposal);
      },
      failed: showLoanFailure,
    },
  );
}

/** Opens the page with the deposits that the bank has chosen. `done` runs with them when the customer continues. */
function openAdvisedDeposits({ amount, repaymentDate }: WantedLoan, pledges: Pledge[], done: (pledges: Pledge[]) => void): void {
  const write = (cell: string, value: unknown) => writeValue(`#${PAGE}_${cell}`, value);
  write("owner", user().customer.customerName);
  write("amount", `${amountOrBlank(amount)} ${say("VNĐ", "VND")}`);
  write("datePay", repaymentDate);
  const heads = pledgeHeadRow(getText("loanInfo.numberSavings"));
  write("listSaving", joinHtml(heads, groupRow(getText("b.loan.open.advisory")), ...pledgeRows(pledges)));
  write("total", amountOrBlank(totalLoanLimit(pledges)));
  changePage(PAGE);
  bindClick(`#${PAGE}_tieptuc`, () => done(pledges));
}

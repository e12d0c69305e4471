import type { Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { join } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import { amountOrBlank } from "../../../screen/facts.ts";
import { setValueElement } from "../../../screen/fields/fields.ts";
import { groupRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { openLoanProposal } from "./loanProposal.ts";
import { pledgeHeadRow, pledgeRows, signedIdsOf } from "./pledge.ts";
import { showLoanFailure } from "./refusal.ts";
import { sortByEarliestEnd, sortByLatestEnd, totalLoanLimit, type WantedLoan } from "./wantedLoan.ts";

const PAGE = "openLoanPage2";
/** Names the requests for advice, so that `visit.forget` can drop the answer once the customer has ticked other deposits. */
export const ADVICE = "advice";

/** Asks the bank which loans it proposes and shows them. If the bank has chosen the deposits, the customer agrees to those first. */
export function askLoanAdvice({ visit, header }: { visit: Visit; header: LoanHeader }, wanted: WantedLoan): void {
  const { date, chosen } = wanted;
  const amount = String(wanted.amount);
  const loanAccounts = sortByLatestEnd(chosen);
  const isChosen = chosen.length > 0;
  visit.ask(
    "loanAdvisoryLoan",
    {
      header,
      loanAmount: amount,
      loanExpectedDate: date,
      loanAccounts,
      ...(isChosen && { advType: "1" as const }),
    },
    {
      signed: [isChosen ? "1" : "", date, amount, ...loanAccounts.flatMap(signedIdsOf)],
      about: ADVICE,
      dialog: DIALOG_MODE.HIDDEN,
      done(advice) {
        const goOn = (loanAccount = advice.loanAccount) => openLoanProposal({ visit, header, date }, { ...advice, loanAccount });
        if (isChosen) goOn();
        else openAdvisedDeposits(wanted, sortByEarliestEnd(toArrayObject(advice.loanAccount)), goOn);
      },
      failed: showLoanFailure,
    },
  );
}

/** Opens the page with the deposits that the bank has chosen. `onAgreed` runs when the customer continues. */
function openAdvisedDeposits({ amount, date }: WantedLoan, pledges: Pledge[], onAgreed: (pledges: Pledge[]) => void): void {
  const write = (cell: string, value: unknown) => setValueElement(`#${PAGE}_${cell}`, value);
  write("owner", user().customer.customerName);
  write("amount", `${amountOrBlank(amount)} ${say("VNĐ", "VND")}`);
  write("datePay", date);
  const heads = pledgeHeadRow(getText("loanInfo.numberSavings"));
  write("listSaving", join(heads, groupRow(getText("b.loan.open.advisory")), ...pledgeRows(pledges)));
  write("total", amountOrBlank(totalLoanLimit(pledges)));
  changePage(PAGE);
  bindClick(`#${PAGE}_tieptuc`, () => onAgreed(pledges));
}

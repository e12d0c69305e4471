import type { Visit } from "../../../backend/visit.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { join } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import { amountIn } from "../../../screen/facts.ts";
import { setValueElement } from "../../../screen/fields/fields.ts";
import { groupRow } from "../../../screen/lists/listRows.ts";
import { changePage } from "../../../screen/pages/changePage.ts";
import { bindClick } from "../../../screen/taps/taps.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { showAccounts } from "./accounts.ts";
import type { LoanHeader, Pledge } from "./functions.ts";
import { namesOf, pledgeHeads, pledgeRows } from "./pledge.ts";
import { tellWhyNoLoan } from "./refusal.ts";
import { earliestFirst, latestFirst, sumOf, type Wish } from "./wish.ts";

const PAGE = "openLoanPage2";
/** What the questions are about: whoever changes their wish no longer wants an answer. */
export const ADVICE = "advice";

/** Asks how the bank would lend. Where it has chosen the deposits, the customer sees them first. */
export function askAdvice({ visit, header }: { visit: Visit; header: LoanHeader }, wish: Wish): void {
  const { date, chosen } = wish;
  const amount = String(wish.amount);
  const loanAccounts = latestFirst(chosen);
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
      signed: [isChosen ? "1" : "", date, amount, ...loanAccounts.flatMap(namesOf)],
      about: ADVICE,
      dialog: DIALOG_MODE.HIDDEN,
      done(advice) {
        const goOn = (loanAccount = advice.loanAccount) => showAccounts({ visit, header, date }, { ...advice, loanAccount });
        if (isChosen) goOn();
        else showAdvice(wish, earliestFirst(toArrayObject(advice.loanAccount)), goOn);
      },
      failed: tellWhyNoLoan,
    },
  );
}

function showAdvice({ amount, date }: Wish, pledges: Pledge[], agreed: (pledges: Pledge[]) => void): void {
  const write = (cell: string, value: unknown) => setValueElement(`#${PAGE}_${cell}`, value);
  write("owner", user().customer.customerName);
  write("amount", `${amountIn(amount)} ${say("VNĐ", "VND")}`);
  write("datePay", date);
  const heads = pledgeHeads(getText("loanInfo.numberSavings"));
  write("listSaving", join(heads, groupRow(getText("b.loan.open.advisory")), ...pledgeRows(pledges)));
  write("total", amountIn(sumOf(pledges)));
  changePage(PAGE);
  bindClick(`#${PAGE}_tieptuc`, () => agreed(pledges));
}

import { showFailure } from "../../backend/failures.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { format, toArray } from "../../core/values.ts";
import type { CustomerFile } from "../../customer/customerFile.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { whenBalanceChecked } from "../../funds/picker.ts";
import { formatAmount, readPayableAmount } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, readAmountField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { fillDeposits, walletAndBankChannels } from "../deposits/list.ts";
import { requireCustomerFile } from "../eligibility.ts";
import type { PotList } from "./functions.ts";
import { openPotForm } from "./opening.ts";
import { appliedRateFact, openTopUpConfirmation } from "./topUpOrder.ts";

const LIST = "listSavingTopUpPage";
const PAGE = "addSvaingTopUpPage";

/** What the pages for adding money to a savings pot know. */
interface TopUp {
  visit: Visit;
  service: Pick<Service, "categoryCode">;
  customerFile: CustomerFile;
}

/**
 * Opens the list of savings pots to which the customer can add money, or if there are none, the form for a new pot.
 * A customer without a customer file sees how to get one instead.
 */
export function openPotsToTopUp(service: Pick<Service, "categoryCode">): void {
  const visit = startVisit(LIST);
  const findPots = (customerFile: CustomerFile) =>
    visit.ask(
      "savQuerySavingsForTopup",
      { requestType: "4" },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done: (answer) => loadView("view/bank-service/TopUp/add-topup", () => openPots({ visit, service, customerFile }, answer)),
        failed: (answer, problem) => (answer?.resultCode === "SAV-0052" ? openPotForm(service) : showFailure(answer, problem)),
      },
    );
  requireCustomerFile(visit, { categoryCode: service.categoryCode }, "createSavingsPartialPages_notice", findPots);
}

function openPots(topUp: TopUp, answer: PotList): void {
  const { visit, service } = topUp;
  const { categoryCode = "" } = service;
  const options = { amountTitle: getText("qa.availabel"), owner: true, channels: walletAndBankChannels(/PN|MRV/) };
  fillDeposits(LIST, answer, options, ({ accountNo = "", channel = "", cifNo = "" }) => {
    const request = { coreAccountNo: accountNo, channel, cifNo, customerNo: user().custNo, requestType: "4" } as const;
    visit.ask(
      "savViewSavingsForTopup",
      { header: { categoryCode }, ...request },
      {
        done({ coreAccounts }) {
          const [pot] = toArray(coreAccounts);
          if (pot) openTopUpForm(topUp, pot, readPayableAmount(answer.refId));
        },
      },
    );
  });
  bindClick(`#${LIST}_new`, () => openPotForm(service));
  changePage(LIST);
}

function openTopUpForm({ service, customerFile }: TopUp, pot: Deposit, minimum = 0): void {
  const { categoryCode = "" } = service;
  const { uniqueIdName, uniqueValue } = customerFile.customer ?? {};
  const rate = toArray(pot.listRate).find(({ code }) => code === "RATE");
  const customer: Fact[] = [
    [getText("bankService.savings.TermDeposit.pennivoaccountholdername"), customerName()],
    [getText("common.unique_type"), uniqueIdName],
    [getText("common.unique_value2"), uniqueValue],
  ];
  const amountLabel = minimum
    ? format(say("Nhập số tiền gửi thêm (tối thiểu {0} đ)", "Amount to add (at least {0} d)"), formatAmount(minimum))
    : say("Nhập số tiền gửi thêm", "Amount to add");
  writeValue(`#${PAGE}_customer`, factRows(customer));
  writeValue(`#${PAGE}_rows`, factRows(potFacts(pot)));
  writeValue(`#${PAGE}_minimum`, amountLabel);
  writeValue(`#${PAGE}_rate`, factRows([appliedRateFact(rate?.value)]));
  showIf(`#${PAGE}_rate`, rate?.value);
  clearElement(`#${PAGE}_amount`);
  showAccountPicker(startVisit(PAGE), PAGE, { categoryCode });
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const amount = readAmountField(`#${PAGE}_amount`);
    whenBalanceChecked(PAGE, amount, (source) => {
      const problem = topUpAmountProblem(amount, minimum, source.availableBalance);
      if (problem) popUp(problem);
      else openTopUpConfirmation({ categoryCode, owner: customerName(), pot, rate, amount, source });
    });
  });
  changePage(PAGE);
}

/** Returns the facts on a savings pot: its number, balance and due date. */
export const potFacts = ({ accountNo, tdAmount, endDate }: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), accountNo],
  [getText("bankService.savings.TermDeposit.pennivoaccountbalance"), formatAmount(tdAmount)],
  [say("Ngày đến hạn", "Due date"), endDate],
];

/** Returns the message if an amount for a savings pot is 0, too small, or more than the source has. An unknown balance counts as 0. */
export function topUpAmountProblem(amount: number, minimum = 0, sourceBalance = 0): string | undefined {
  if (!amount) return say("Quý khách vui lòng nhập số tiền", "Please enter the amount");
  if (amount < minimum)
    return format(say("Số tiền tối thiểu được gửi thêm là {0}", "At least {0} can be added"), formatAmount(minimum));
  if (amount > sourceBalance) return getText("s.avaibleMin");
}

const customerName = () => user().customer.customerName ?? "";

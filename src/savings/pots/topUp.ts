import { showFailure } from "../../backend/failures.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { format, toArrayObject } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { showAccountPicker } from "../../funds/accountSource.ts";
import { whenBalanceChecked } from "../../funds/picker.ts";
import { formatAmount, readPayableAmount } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, readAmountField, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { showDeposits, walletAndBankChannels } from "../deposits/list.ts";
import { requireCustomerFile } from "../eligibility.ts";
import type { PotList } from "./functions.ts";
import { openPotForm } from "./opening.ts";
import { appliedRateRow, openTopUpConfirmation } from "./topUpOrder.ts";

const LIST = "listSavingTopUpPage";
const PAGE = "addSvaingTopUpPage";

/** A visit in which the customer adds money to a savings pot. */
interface TopUp {
  visit: Visit;
  service: Service;
  file: CustomerFile;
}

/** Opens the list of savings pots that the customer can add money to. Customers without a pot get the form for a new one. */
export function openPotsToTopUp(service: Service): void {
  const visit = startVisit(LIST);
  const findPots = (file: CustomerFile) =>
    visit.ask(
      "savQuerySavingsForTopup",
      { requestType: "4" },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done: (answer) => loadPage("view/bank-service/TopUp/add-topup", () => openPotList({ visit, service, file }, answer)),
        failed: (answer, problem) => (answer?.resultCode === "SAV-0052" ? openPotForm(service) : showFailure(answer, problem)),
      },
    );
  requireCustomerFile(visit, { categoryCode: service.categoryCode }, "createSavingsPartialPages_notice", findPots);
}

function openPotList(topUp: TopUp, answer: PotList): void {
  const { visit, service } = topUp;
  const { categoryCode = "" } = service;
  const options = { amountTitle: getText("qa.availabel"), owner: true, channels: walletAndBankChannels(/PN|MRV/) };
  showDeposits(LIST, answer, options, ({ accountNo = "", channel = "", cifNo = "" }) => {
    const ask = { coreAccountNo: accountNo, channel, cifNo, customerNo: user().custNo, requestType: "4" } as const;
    visit.ask(
      "savViewSavingsForTopup",
      { header: { categoryCode }, ...ask },
      {
        done({ coreAccounts }) {
          const [pot] = toArrayObject(coreAccounts);
          if (pot) openTopUpForm(topUp, pot, readPayableAmount(answer.refId));
        },
      },
    );
  });
  bindClick(`#${LIST}_new`, () => openPotForm(service));
  changePage(LIST);
}

function openTopUpForm({ service, file }: TopUp, pot: Deposit, minimum = 0): void {
  const { categoryCode = "" } = service;
  const { uniqueIdName, uniqueValue } = file.customer ?? {};
  const rate = toArrayObject(pot.listRate).find(({ code }) => code === "RATE");
  const customer: Fact[] = [
    [getText("bankService.savings.TermDeposit.pennivoaccountholdername"), customerName()],
    [getText("common.unique_type"), uniqueIdName],
    [getText("common.unique_value2"), uniqueValue],
  ];
  const amountLabel = minimum
    ? format(say("Nhập số tiền gửi thêm (tối thiểu {0} đ)", "Amount to add (at least {0} d)"), formatAmount(minimum))
    : say("Nhập số tiền gửi thêm", "Amount to add");
  setValueElement(`#${PAGE}_customer`, factRows(customer));
  setValueElement(`#${PAGE}_rows`, factRows(potFacts(pot)));
  setValueElement(`#${PAGE}_minimum`, amountLabel);
  setValueElement(`#${PAGE}_rate`, factRows([appliedRateRow(rate?.value)]));
  showIf(`#${PAGE}_rate`, rate?.value);
  clearElement(`#${PAGE}_amount`);
  showAccountPicker(startVisit(PAGE), PAGE, { categoryCode });
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const amount = readAmountField(`#${PAGE}_amount`);
    whenBalanceChecked(PAGE, amount, (source) => {
      const problem = potAmountProblem(amount, minimum, source.availableBalance);
      if (problem) popUp(problem);
      else openTopUpConfirmation({ categoryCode, owner: customerName(), pot, rate, amount, source });
    });
  });
  changePage(PAGE);
}

/** Returns the rows that describe a savings pot: its number, balance and due date. */
export const potFacts = ({ accountNo, tdAmount, endDate }: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), accountNo],
  [getText("bankService.savings.TermDeposit.pennivoaccountbalance"), formatAmount(tdAmount)],
  [say("Ngày đến hạn", "Due date"), endDate],
];

/** Returns what is wrong with an amount for a savings pot, added now or by a regular transfer, or undefined. */
export function potAmountProblem(amount: number, minimum = 0, balance = 0): string | undefined {
  if (!amount) return say("Quý khách vui lòng nhập số tiền", "Please enter the amount");
  if (amount < minimum)
    return format(say("Số tiền tối thiểu được gửi thêm là {0}", "At least {0} can be added"), formatAmount(minimum));
  if (amount > balance) return getText("s.avaibleMin");
}

const customerName = () => user().customer.customerName ?? "";

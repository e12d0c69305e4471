import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import type { DepositList } from "../../customer/deposits.ts";
import { showIf } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openPicker, writeChoice } from "../../screen/layers/pickers.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { fillDeposits, groupByChannel, walletAndBankChannels } from "../deposits/list.ts";
import { openWithdrawalPage } from "./detail.ts";

const PAGE = "redeemSavingsPage";
const FIELD = `#${PAGE}_typeRedeem`;

/** Returns the options of withdrawing a whole deposit, or a part of a flexible one. */
const withdrawalTypes = () => [
  { label_item: getText("qa.redeemAll"), value: "ALL" },
  { label_item: getText("qa.redeem"), value: "LH" },
];

/** Opens the list of deposits from which the customer can withdraw money before the end of the term. */
export function openDepositsToWithdraw(service: Pick<Service, "categoryCode">): void {
  const { categoryCode = "" } = service;
  const visit = startVisit(PAGE);
  const header = { categoryCode, productCode: "SAVINGS_REDEEM" };
  const request = { header, cifNo: "", coreAccountNo: "", customerNo: "", requestType: "1", channel: "" } as const;
  loadView("view/bank-service/redeem-savings", () =>
    visit.ask("savQueryListAccountTD", request, {
      done(answer) {
        const byNumber = toArray(answer.coreAccounts).sort((one, other) => Number(one.accountNo) - Number(other.accountNo));
        // The list of flexible deposits has no headings, but is also in the order of the channels
        const coreAccounts = groupByChannel(byNumber, walletAndBankChannels()).flatMap(([, own]) => own);
        const show = (type: string) => showDepositsOfType(visit, categoryCode, { ...answer, coreAccounts }, type);
        let type = "ALL";
        writeChoice(FIELD, withdrawalTypes()[0]);
        show(type);
        bindClick(`#${PAGE}_chooseType`, () => {
          const choose = ({ value }: { value: string }) => {
            type = value;
            show(type);
          };
          openPicker(FIELD, withdrawalTypes(), choose, type);
        });
        changePage(PAGE);
      },
    }),
  );
}

function showDepositsOfType(visit: Visit, categoryCode: string, answer: DepositList, type: string): void {
  const isPart = type !== "ALL";
  const listed = toArray(answer.coreAccounts).filter((deposit) => !isPart || deposit.savingsCreateType === "LH");
  const amountTitle = getText("bankService.savings.TermDeposit.viewinfo.amount");
  const channels = isPart ? undefined : walletAndBankChannels();
  fillDeposits(PAGE, { ...answer, coreAccounts: listed }, { amountTitle, channels }, (deposit) => {
    if (!deposit.accountNo) return popUp(say("Không tìm thấy số tài khoản", "This deposit has no number"));
    openWithdrawalPage(visit, { categoryCode, deposit, isPart });
  });
  showIf(`#${PAGE}_list`, listed.length > 0);
  const none = say(
    "Hiện tại quý khách chưa có tài khoản tiết kiệm nào để tất toán",
    "You have no savings deposit that can be withdrawn",
  );
  writeValue(`#${PAGE}_none`, isPart ? `${none} ${say("một phần", "in part")}` : none);
  showIf(`#${PAGE}_none`, listed.length === 0);
  // The bank's total counts all deposits, not only those listed
  showIf(`#${PAGE}_totalRow`, !isPart);
}

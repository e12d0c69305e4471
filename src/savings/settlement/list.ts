import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import type { DepositList } from "../../customer/deposits.ts";
import { showIf } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { pickItem, writeChoice } from "../../screen/layers/pickers.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { byChannel, showDeposits, walletOrBank } from "../deposits/list.ts";
import { openSettlement } from "./detail.ts";

const PAGE = "redeemSavingsPage";
const FIELD = `#${PAGE}_typeRedeem`;

/** The whole deposit, or a part of one that allows it. */
const types = () => [
  { label_item: getText("qa.redeemAll"), value: "ALL" },
  { label_item: getText("qa.redeem"), value: "LH" },
];

/** Lets the customer take their money out before its term ends. */
export function openDepositsToSettle(entry: RouteEntry): void {
  const { categoryCode = "" } = entry;
  const visit = startVisit(PAGE);
  const header = { categoryCode, productCode: "SAVINGS_REDEEM" };
  const ask = { header, cifNo: "", coreAccountNo: "", customerNo: "", requestType: "1", channel: "" } as const;
  loadPage("view/bank-service/redeem-savings", () =>
    visit.ask("savQueryListAccountTD", ask, {
      done(answer) {
        const byNumber = toArrayObject(answer.coreAccounts).sort((one, other) => Number(one.accountNo) - Number(other.accountNo));
        // In this order also where there are no headings
        const coreAccounts = byChannel(byNumber, walletOrBank()).flatMap(([, own]) => own);
        const show = (type: string) => showType(visit, categoryCode, { ...answer, coreAccounts }, type);
        let type = "ALL";
        writeChoice(FIELD, types()[0]);
        show(type);
        bindClick(`#${PAGE}_chooseType`, () => {
          const choose = ({ value }: { value: string }) => {
            type = value;
            show(type);
          };
          pickItem(FIELD, types(), choose, type);
        });
        changePage(PAGE);
      },
    }),
  );
}

function showType(visit: Visit, categoryCode: string, answer: DepositList, type: string): void {
  const isPart = type !== "ALL";
  const listed = toArrayObject(answer.coreAccounts).filter((one) => !isPart || one.savingsCreateType === "LH");
  const amountTitle = getText("bankService.savings.TermDeposit.viewinfo.amount");
  const channels = isPart ? undefined : walletOrBank();
  showDeposits(PAGE, { ...answer, coreAccounts: listed }, { amountTitle, channels }, (deposit) => {
    if (!deposit.accountNo) return popUp(say("Không tìm thấy số tài khoản", "This deposit has no number"));
    openSettlement(visit, { categoryCode, deposit, isPart });
  });
  showIf(`#${PAGE}_list`, listed.length > 0);
  showIf(`#${PAGE}_none`, listed.length === 0);
  // It is the total of all
  showIf(`#${PAGE}_totalRow`, !isPart);
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import { toArray } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factSection } from "../../screen/facts.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDetailPage } from "../creditDetail.ts";
import { type CreditItem, makeNote, openCreditList } from "../creditList.ts";
import { leftToDrawLabel } from "../overdrafts/facts.ts";
import type { BillOverdraft } from "./functions.ts";

/** The page of a list of overdrafts for paying bills, and what a tap on an overdraft opens. */
interface ListDefinition {
  /** The id of a page in the view "bill-overdrafts". */
  page: string;
  open(overdraft: BillOverdraft, visit: Visit, listed: BillOverdraft[]): void;
}

/** Asks the bank for the customer's overdrafts for paying bills and opens `page` with a list of them. `open` runs with the one they tap. */
export function openBillOverdraftList({ page, open }: ListDefinition): void {
  const visit = startVisit(page);
  const { uniqueValue } = user().customer;
  loadView("view/bank-service/bill-overdrafts", () =>
    visit.ask(
      "od_getOvdServicesAccount",
      { uniqueValue, serviceType: "ELECTRIC" },
      {
        done({ overdraftAccount }) {
          const overdrafts = toArray(overdraftAccount);
          openCreditList(page, {
            customerName: overdrafts[0]?.customerName,
            items: overdrafts.map((overdraft) => makeItem(overdraft, () => open(overdraft, visit, overdrafts))),
            emptyText: getText("b.ovd.null"),
            note: makeNote(say("Quý khách bấm vào số tài khoản để xem chi tiết", "Tap an account to see its details")),
            total: {
              label: say("Tổng số tiền đã thấu chi (VNĐ)", "Total overdraft used (VND)"),
              amount: overdrafts.reduce((sum, { usedAmountOvd }) => sum + (readMoney(usedAmountOvd) ?? Number.NaN), 0),
            },
          });
        },
      },
    ),
  );
}

const makeItem = (overdraft: BillOverdraft, open: () => void): CreditItem => ({
  numberLabel: getText("ovdInfo.info_1"),
  number: overdraft.accountNo,
  amountLabel: getText("loanInfo.availabel"),
  amount: overdraft.usedAmountOvd,
  limit: { most: overdraft.totalLimitAmount, left: overdraft.avaiableAmount },
  facts: [
    [getText("ovdInfo.info_2"), amountOrBlank(overdraft.totalLimitAmount)],
    [getText("ovdInfo.info_9"), overdraft.expireDate],
  ],
  open,
});

/** Opens the list of the customer's overdrafts for paying bills. A tap on one opens its details. */
export const openBillOverdrafts = (): void => openBillOverdraftList({ page: "cackhoanthauchidiennuocPay", open: openDetails });

const openDetails = (overdraft: BillOverdraft): void =>
  openDetailPage(
    "chitietThauChiDienNuoc",
    factSection(getText("bankService.loan.info.thongtinHMTC"), [
      ...billOverdraftFacts(overdraft),
      [getText("loanInfo.availabel"), amountOrBlank(overdraft.usedAmountOvd)],
    ]),
  );

/** Returns the main facts about an overdraft for paying bills: owner, account, rate, limit, dates, interest and what is left to draw. */
export const billOverdraftFacts = (overdraft: BillOverdraft): Fact[] => [
  [getText("loanInfo.name"), overdraft.customerName],
  [getText("ovdInfo.info_1"), overdraft.accountNo],
  [getText("ovdInfo.info_3"), overdraft.ovdInterest],
  [getText("ovdInfo.info_2"), amountOrBlank(overdraft.totalLimitAmount)],
  [getText("ovdInfo.info_8"), overdraft.openDate],
  [getText("ovdInfo.info_9"), overdraft.expireDate],
  [say("Lãi dự thu (đ)", "Interest so far (d)"), amountOrBlank(overdraft.acyAccuredAmount)],
  [leftToDrawLabel(), amountOrBlank(overdraft.avaiableAmount)],
];

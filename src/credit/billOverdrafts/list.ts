import { startVisit, type Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factSection } from "../../screen/facts.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDetailPage } from "../creditDetail.ts";
import { type CreditListCard, makeNote, openCreditList } from "../creditList.ts";
import { leftToDrawLabel } from "../overdrafts/facts.ts";
import type { BillOverdraft } from "./functions.ts";

/** A service that starts with the list of overdrafts for bills: its page, and what a tap on an overdraft opens. */
interface BillService {
  page: string;
  open(overdraft: BillOverdraft, visit: Visit, listed: BillOverdraft[]): void;
}

/** Opens a list of the customer's overdrafts for bills. The service's `open` runs when they tap one. */
export function openBillOverdraftList({ page, open }: BillService): void {
  const visit = startVisit(page);
  const { uniqueValue } = user().customer;
  loadPage("view/bank-service/bill-overdrafts", () =>
    visit.ask(
      "od_getOvdServicesAccount",
      { uniqueValue, serviceType: "ELECTRIC" },
      {
        done({ overdraftAccount }) {
          const overdrafts = toArrayObject(overdraftAccount);
          openCreditList(page, {
            owner: overdrafts[0]?.customerName,
            cards: overdrafts.map((overdraft) => cardOf(overdraft, () => open(overdraft, visit, overdrafts))),
            none: getText("b.ovd.null"),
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

const cardOf = (overdraft: BillOverdraft, open: () => void): CreditListCard => ({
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

/** Opens the list of the customer's overdrafts for bills, to look at their details. */
export const openBillOverdrafts = (): void =>
  openBillOverdraftList({ page: "cackhoanthauchidiennuocPay", open: openOverdraftDetails });

const openOverdraftDetails = (overdraft: BillOverdraft): void =>
  openDetailPage(
    "chitietThauChiDienNuoc",
    factSection(getText("bankService.loan.info.thongtinHMTC"), [
      ...billOverdraftFacts(overdraft),
      [getText("loanInfo.availabel"), amountOrBlank(overdraft.usedAmountOvd)],
    ]),
  );

/** Returns the facts that every page shows about an overdraft for bills. */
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

import { startVisit, type Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { readMoney } from "../../platform/widgets/money.ts";
import { amountIn, type Fact, factSection } from "../../screen/facts.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { showDetail } from "../creditDetail.ts";
import { type CreditCard, noteOf, showCreditList } from "../creditList.ts";
import { leftToDraw } from "../overdrafts/facts.ts";
import type { BillOverdraft } from "./functions.ts";

/** A service that begins with the list of bill overdrafts. */
interface BillService {
  page: string;
  open(overdraft: BillOverdraft, visit: Visit, listed: BillOverdraft[]): void;
}

export function openBillOverdrafts({ page, open }: BillService): void {
  const visit = startVisit(page);
  const { uniqueValue } = user().customer;
  loadPage("view/bank-service/bill-overdrafts", () =>
    visit.ask(
      "od_getOvdServicesAccount",
      { uniqueValue, serviceType: "ELECTRIC" },
      {
        done({ overdraftAccount }) {
          const overdrafts = toArrayObject(overdraftAccount);
          showCreditList(page, {
            owner: overdrafts[0]?.customerName,
            cards: overdrafts.map((overdraft) => cardOf(overdraft, () => open(overdraft, visit, overdrafts))),
            none: getText("b.ovd.null"),
            note: noteOf(say("Quý khách bấm vào số tài khoản để xem chi tiết", "Tap an account to see its details")),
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

const cardOf = (overdraft: BillOverdraft, open: () => void): CreditCard => ({
  numberLabel: getText("ovdInfo.info_1"),
  number: overdraft.accountNo,
  amountLabel: getText("loanInfo.availabel"),
  amount: overdraft.usedAmountOvd,
  limit: { most: overdraft.totalLimitAmount, left: overdraft.avaiableAmount },
  facts: [
    [getText("ovdInfo.info_2"), amountIn(overdraft.totalLimitAmount)],
    [getText("ovdInfo.info_9"), overdraft.expireDate],
  ],
  open,
});

export const openBillOverdraftsToSee = (): void =>
  openBillOverdrafts({ page: "cackhoanthauchidiennuocPay", open: showOverdraft });

const showOverdraft = (overdraft: BillOverdraft): void =>
  showDetail(
    "chitietThauChiDienNuoc",
    factSection(getText("bankService.loan.info.thongtinHMTC"), [
      ...overdraftFacts(overdraft),
      [getText("loanInfo.availabel"), amountIn(overdraft.usedAmountOvd)],
    ]),
  );

/** What every page says of a bill overdraft. */
export const overdraftFacts = (overdraft: BillOverdraft): Fact[] => [
  [getText("loanInfo.name"), overdraft.customerName],
  [getText("ovdInfo.info_1"), overdraft.accountNo],
  [getText("ovdInfo.info_3"), overdraft.ovdInterest],
  [getText("ovdInfo.info_2"), amountIn(overdraft.totalLimitAmount)],
  [getText("ovdInfo.info_8"), overdraft.openDate],
  [getText("ovdInfo.info_9"), overdraft.expireDate],
  [say("Lãi dự thu (đ)", "Interest so far (d)"), amountIn(overdraft.acyAccuredAmount)],
  [leftToDraw(), amountIn(overdraft.avaiableAmount)],
];

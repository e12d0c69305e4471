import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { amountIn } from "../../screen/lists/listRows.ts";
import { getText, say } from "../../texts/texts.ts";
import { infoSection, showDetail } from "../creditDetail.ts";
import { showCreditList } from "../creditList.ts";
import type { CoreLine } from "./functions.ts";
import { askCoreBank } from "./inquiry.ts";

const PAGE = "listInfoOverDraft";

/** The customer's overdraft lines in the bank's own books. */
export const startPage = (entry: RouteEntry): void =>
  askCoreBank(
    {
      tag: "OverDraftInfo",
      fn: "cqTodQueryInfo",
      view: "view/bank-service/CreditInfo/OverDraftInfo",
      page: PAGE,
      show: ({ todAccountQuery, totalAmount }) =>
        showCreditList(PAGE, {
          cards: toArrayObject(todAccountQuery).map(lineCard),
          note: say("Quý Khách bấm vào số tài khoản thấu chi để xem chi tiết khoản vay", "Tap a line to see its details"),
          total: { label: say("Tổng HMTC (đ)", "All limits (d)"), amount: totalAmount },
        }),
    },
    entry,
  );

const lineCard = (line: CoreLine) => ({
  numberLabel: getText("ovdInfo.info_1"),
  number: line.accountNo,
  amountLabel: getText("ovdInfo.info_2"),
  amount: line.totalOdAmount,
  facts: [
    { label: getText("ovdInfo.info_3"), value: line.odInterest },
    { label: getText("ovdInfo.info_4"), value: line.expireDate },
  ],
  open: () => showLine(line),
});

function showLine(line: CoreLine): void {
  showDetail(
    "detailInfoOverDraft",
    infoSection(getText("loanInfo.infoLoan"), [
      [getText("ovdInfo.info_7"), line.accountNo],
      [getText("ovdInfo.info_8"), line.startDate],
      [getText("ovdInfo.info_9"), line.expireDate],
      [getText("ovdInfo.info_10"), amountIn(line.totalOdAmount)],
      [getText("ovdInfo.info_11"), line.odInterest],
      [getText("ovdInfo.info_12"), amountIn(line.usedAmount)],
      [getText("ovdInfo.info_13"), amountIn(line.avaiableAmount)],
      [getText("ovdInfo.info_14"), amountIn(line.acyAccruedAmount)],
    ]),
  );
}

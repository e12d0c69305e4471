import { formatted } from "../../core/markup.ts";
import type { RouteEntry } from "../../core/service.ts";
import { isEmptyObj, toArrayObject } from "../../core/values.ts";
import { amountIn, factSection } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import { showDetail } from "../creditDetail.ts";
import { type CreditCard, showCreditList } from "../creditList.ts";
import type { CoreOverdraft } from "./functions.ts";
import { askCoreBank } from "./inquiry.ts";

const PAGE = "listInfoOverDraft";

/** The customer's overdrafts in the bank's own books. */
export const openCoreOverdrafts = (entry: RouteEntry): void =>
  askCoreBank(
    {
      fn: "cqTodQueryInfo",
      view: "view/bank-service/CreditInfo/OverDraftInfo",
      page: PAGE,
      show: ({ todAccountQuery, totalAmount }) =>
        showCreditList(PAGE, {
          cards: toArrayObject(todAccountQuery).map(overdraftCard),
          none: getText("ovdInfo.info_5"),
          note: formatted(getText("ovdInfo.info_6")),
          total: isEmptyObj(todAccountQuery)
            ? undefined
            : { label: say("Tổng HMTC (đ)", "Total overdraft limits (d)"), amount: totalAmount },
        }),
    },
    entry,
  );

const overdraftCard = (overdraft: CoreOverdraft): CreditCard => ({
  numberLabel: getText("ovdInfo.info_1"),
  number: overdraft.accountNo,
  amountLabel: getText("ovdInfo.info_2"),
  amount: overdraft.totalOdAmount,
  facts: [
    [getText("ovdInfo.info_3"), overdraft.odInterest],
    [getText("ovdInfo.info_4"), overdraft.expireDate],
  ],
  open: () => showOverdraft(overdraft),
});

function showOverdraft(overdraft: CoreOverdraft): void {
  showDetail(
    "detailInfoOverDraft",
    factSection(getText("bankService.loan.info.thongtinHMTC"), [
      [getText("ovdInfo.info_7"), overdraft.accountNo],
      [getText("ovdInfo.info_8"), overdraft.startDate],
      [getText("ovdInfo.info_9"), overdraft.expireDate],
      [getText("ovdInfo.info_10"), amountIn(overdraft.totalOdAmount)],
      [getText("ovdInfo.info_11"), overdraft.odInterest],
      [getText("ovdInfo.info_12"), amountIn(overdraft.usedAmount)],
      [getText("ovdInfo.info_13"), amountIn(overdraft.avaiableAmount)],
      [getText("ovdInfo.info_14"), amountIn(overdraft.acyAccruedAmount)],
    ]),
  );
}

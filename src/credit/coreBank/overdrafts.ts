import { toSafeHtml } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { isEmpty, toArray } from "../../core/values.ts";
import { amountOrBlank, factSection } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDetailPage } from "../creditDetail.ts";
import { type CreditItem, openCreditList } from "../creditList.ts";
import type { CoreOverdraft } from "./functions.ts";
import { openCoreList } from "./inquiry.ts";

const PAGE = "listInfoOverDraft";

/** Opens the list of the customer's overdrafts with their limits, from the core banking system. A tap on one opens its details. */
export const openCoreOverdrafts = (service: Service): void =>
  openCoreList(
    {
      fn: "cqTodQueryInfo",
      view: "view/bank-service/CreditInfo/OverDraftInfo",
      page: PAGE,
      show: ({ todAccountQuery, totalAmount }) =>
        openCreditList(PAGE, {
          items: toArray(todAccountQuery).map(makeItem),
          emptyText: getText("ovdInfo.info_5"),
          note: toSafeHtml(getText("ovdInfo.info_6")),
          total: isEmpty(todAccountQuery)
            ? undefined
            : { label: say("Tổng HMTC (đ)", "Total overdraft limits (d)"), amount: totalAmount },
        }),
    },
    service,
  );

const makeItem = (overdraft: CoreOverdraft): CreditItem => ({
  numberLabel: getText("ovdInfo.info_1"),
  number: overdraft.accountNo,
  amountLabel: getText("ovdInfo.info_2"),
  amount: overdraft.totalOdAmount,
  facts: [
    [getText("ovdInfo.info_3"), overdraft.odInterest],
    [getText("ovdInfo.info_4"), overdraft.expireDate],
  ],
  open: () => openOverdraftDetails(overdraft),
});

function openOverdraftDetails(overdraft: CoreOverdraft): void {
  openDetailPage(
    "detailInfoOverDraft",
    factSection(getText("bankService.loan.info.thongtinHMTC"), [
      [getText("ovdInfo.info_7"), overdraft.accountNo],
      [getText("ovdInfo.info_8"), overdraft.startDate],
      [getText("ovdInfo.info_9"), overdraft.expireDate],
      [getText("ovdInfo.info_10"), amountOrBlank(overdraft.totalOdAmount)],
      [getText("ovdInfo.info_11"), overdraft.odInterest],
      [getText("ovdInfo.info_12"), amountOrBlank(overdraft.usedAmount)],
      [getText("ovdInfo.info_13"), amountOrBlank(overdraft.avaiableAmount)],
      [getText("ovdInfo.info_14"), amountOrBlank(overdraft.acyAccruedAmount)],
    ]),
  );
}

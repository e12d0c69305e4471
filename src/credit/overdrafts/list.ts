import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { getClientRequestId } from "../../native/requestId.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";
import { noteOf, overdraftCard, showCreditList } from "../creditList.ts";
import type { Overdraft, OverdraftList, OverdraftProduct } from "./functions.ts";

/** A service that begins with the list of overdrafts. */
export interface OverdraftService {
  view: string;
  page: string;
  productCode: OverdraftProduct;
  /** What its list calls an overdraft's number, limit and last day. */
  titles(): { number: string; limit: string; ends: string };
  note(): string;
  /** What a tap on an overdraft leads to. */
  open(overdraft: Overdraft, opened: OpenedList): void;
}

/** What an overdraft's pages need to know of the list that they were opened from. */
export interface OpenedList {
  visit: Visit;
  categoryCode: string;
  /** The day on which the bank books. */
  workingDate?: string;
  /** What the list was asked for under. */
  clientRequestId?: string;
}

export function openOverdraftList(service: OverdraftService, entry: RouteEntry): void {
  const visit = startVisit(service.page);
  const { categoryCode = "" } = entry;
  const { productCode } = service;
  const clientRequestId = String(getClientRequestId());
  loadPage(service.view, () =>
    visit.ask(
      "getListOverDraft",
      { header: { categoryCode, productCode, clientRequestId }, categoryCode, productCode },
      {
        signed: [],
        done: (list) =>
          showOverdrafts(service, list, { visit, categoryCode, workingDate: list.coreWorkingDate, clientRequestId }),
      },
    ),
  );
}

function showOverdrafts({ page, titles, note, open }: OverdraftService, list: OverdraftList, opened: OpenedList): void {
  const { overdrafts, totalUsed } = readOverdrafts(list);
  const all = { owed: getText("b.loan.open.loanAmount"), rate: getText("loanInfo.rate"), ...titles() };
  showCreditList(page, {
    owner: overdrafts[0]?.ovdOwner,
    cards: overdrafts.map((overdraft) => overdraftCard(overdraft, all, () => open(overdraft, opened))),
    none: getText("b.ovd.null"),
    note: noteOf(note()),
    total: { label: getText("bankService.loan.query.tongsotiendathauchi"), amount: totalUsed },
  });
}

/** The overdrafts of an answer. What is used of them may come with a minus sign, which says nothing more. */
export function readOverdrafts({ listOverDraft, ovdTotalUtilisation }: OverdraftList) {
  const unsigned = (amount?: string | number) => String(amount ?? "").replace("-", "");
  return {
    overdrafts: toArrayObject(listOverDraft).map((overdraft) => ({
      ...overdraft,
      ovdUtilisation: unsigned(overdraft.ovdUtilisation),
    })),
    totalUsed: unsigned(ovdTotalUtilisation),
  };
}

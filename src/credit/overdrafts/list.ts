import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { getClientRequestId } from "../../native/requestId.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";
import { noteOf, overdraftCard, showCreditList } from "../creditList.ts";
import { HELD_AT_FIRST, type Overdraft, type OverdraftList, type OverdraftProduct } from "./functions.ts";

/** A service that begins with the list of overdrafts. */
export interface OverdraftService {
  view: string;
  page: string;
  productCode: OverdraftProduct;
  /** What its list calls an overdraft's number, limit and last day. */
  titles(): { number: string; limit: string; ends: string };
  note(): string;
  /** How it shows an overdraft: as the bank has sent it, when nothing is said. */
  read?(overdraft: Overdraft): Overdraft;
  /** What a tap on an overdraft leads to. */
  open(overdraft: Overdraft, opened: OpenedList): void;
}

/** What an overdraft's pages need to know of the list that they were opened from. */
export interface OpenedList {
  visit: Visit;
  categoryCode: string;
  title: string;
  list: OverdraftList;
  /** What the list was asked for under. */
  clientRequestId?: string;
}

export function openOverdraftList(service: OverdraftService, entry: RouteEntry): void {
  const visit = startVisit(service.page);
  const { categoryCode = "" } = entry;
  const title = entry.title || entry.categoryName || "";
  const { productCode, read = (overdraft) => overdraft } = service;
  const clientRequestId = String(getClientRequestId());
  loadPage(service.view, () =>
    visit.ask(
      "getListOverDraft",
      {
        header: { categoryCode, productCode, clientRequestId },
        categoryCode,
        productCode,
        ...HELD_AT_FIRST[productCode](title),
      },
      {
        signed: [],
        done(answer) {
          const list = { ...answer, listOverDraft: toArrayObject(answer.listOverDraft).map(read) };
          showOverdrafts(service, list.listOverDraft, { visit, categoryCode, title, list, clientRequestId });
        },
      },
    ),
  );
}

function showOverdrafts({ page, titles, note, open }: OverdraftService, overdrafts: Overdraft[], opened: OpenedList): void {
  const all = { owed: getText("b.loan.open.loanAmount"), rate: getText("loanInfo.rate"), ...titles() };
  showCreditList(page, {
    owner: overdrafts[0]?.ovdOwner,
    cards: overdrafts.map((overdraft) => overdraftCard(overdraft, all, () => open(overdraft, opened))),
    none: getText("b.ovd.null"),
    note: noteOf(note()),
    total: { label: getText("bankService.loan.query.tongsotiendathauchi"), amount: opened.list.ovdTotalUtilisation },
  });
}

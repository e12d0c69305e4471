import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { getClientRequestId } from "../../native/requestId.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";
import { makeNote, makeOverdraftCard, openCreditList } from "../creditList.ts";
import { HELD_AT_FIRST, type Overdraft, type OverdraftList, type OverdraftProduct } from "./functions.ts";

/** A service that starts with a list of the customer's overdrafts: its pages and texts, and what a tap opens. */
export interface OverdraftService {
  view: string;
  page: string;
  productCode: OverdraftProduct;
  /** Returns the labels for an overdraft's number, limit and last day. */
  titles(): { number: string; limit: string; ends: string };
  /** Returns the note below the list. */
  note(): string;
  /** Changes an overdraft before it is shown. By default it stays as the bank has sent it. */
  read?(overdraft: Overdraft): Overdraft;
  /** Runs when the customer taps an overdraft. */
  open(overdraft: Overdraft, opened: OpenedList): void;
}

/** The list from which an overdraft's page was opened. */
export interface OpenedList {
  visit: Visit;
  categoryCode: string;
  title: string;
  list: OverdraftList;
  /** The request id under which the bank was asked for the list. */
  clientRequestId?: string;
}

/** Opens a list of the customer's overdrafts. The service's `open` runs when they tap one. */
export function openOverdraftList(kind: OverdraftService, service: Service): void {
  const visit = startVisit(kind.page);
  const { categoryCode = "" } = service;
  const title = service.title || service.categoryName || "";
  const { productCode, read = (overdraft) => overdraft } = kind;
  const clientRequestId = String(getClientRequestId());
  loadPage(kind.view, () =>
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
          openList(kind, list.listOverDraft, { visit, categoryCode, title, list, clientRequestId });
        },
      },
    ),
  );
}

function openList({ page, titles, note, open }: OverdraftService, overdrafts: Overdraft[], opened: OpenedList): void {
  const all = { owed: getText("b.loan.open.loanAmount"), rate: getText("loanInfo.rate"), ...titles() };
  openCreditList(page, {
    owner: overdrafts[0]?.ovdOwner,
    cards: overdrafts.map((overdraft) => makeOverdraftCard(overdraft, all, () => open(overdraft, opened))),
    none: getText("b.ovd.null"),
    note: makeNote(note()),
    total: { label: getText("bankService.loan.query.tongsotiendathauchi"), amount: opened.list.ovdTotalUtilisation },
  });
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { getClientRequestId } from "../../native/requestId.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";
import { makeNote, makeOverdraftItem, openCreditList } from "../creditList.ts";
import { type Overdraft, type OverdraftList, type OverdraftProduct, SCREEN_FIELDS } from "./functions.ts";

/** A list of the customer's overdrafts for one service: its page and texts, and what a tap on an overdraft opens. */
export interface ListDefinition {
  view: string;
  /** The id of a page of `view` with the part "credit-list". */
  page: string;
  productCode: OverdraftProduct;
  labels(): { number: string; limit: string; ends: string };
  note(): string;
  /** Changes an overdraft before it is shown. */
  adjust?(overdraft: Overdraft): Overdraft;
  /** Runs when the customer taps an overdraft. */
  open(overdraft: Overdraft, listPage: ListPage): void;
}

/** The page with the list from which the customer has chosen an overdraft, and the bank's answer with that list. */
export interface ListPage {
  visit: Visit;
  categoryCode: string;
  title: string;
  list: OverdraftList;
  /** The id of the request for the list. */
  clientRequestId?: string;
}

/** Asks the bank for the customer's overdrafts and opens the list of them. `definition.open` runs with the one that they tap. */
export function openOverdraftList(definition: ListDefinition, service: Service): void {
  const visit = startVisit(definition.page);
  const { categoryCode = "" } = service;
  const title = service.title || service.categoryName || "";
  const { productCode, adjust = (overdraft) => overdraft } = definition;
  const clientRequestId = String(getClientRequestId());
  loadView(definition.view, () =>
    visit.ask(
      "getListOverDraft",
      { header: { categoryCode, productCode, clientRequestId }, categoryCode, productCode, ...SCREEN_FIELDS[productCode](title) },
      {
        signed: [],
        done(answer) {
          const list = { ...answer, listOverDraft: toArray(answer.listOverDraft).map(adjust) };
          openList(definition, list.listOverDraft, { visit, categoryCode, title, list, clientRequestId });
        },
      },
    ),
  );
}

function openList({ page, labels, note, open }: ListDefinition, overdrafts: Overdraft[], listPage: ListPage): void {
  const allLabels = { owed: getText("b.loan.open.loanAmount"), rate: getText("loanInfo.rate"), ...labels() };
  openCreditList(page, {
    customerName: overdrafts[0]?.ovdOwner,
    items: overdrafts.map((overdraft) => makeOverdraftItem(overdraft, allLabels, () => open(overdraft, listPage))),
    emptyText: getText("b.ovd.null"),
    note: makeNote(note()),
    total: { label: getText("bankService.loan.query.tongsotiendathauchi"), amount: listPage.list.ovdTotalUtilisation },
  });
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { getClientRequestId } from "../../native/requestId.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { requireLogin } from "../../session/prompt.ts";
import { getText } from "../../texts/texts.ts";
import { lineCard, showCreditList } from "../creditList.ts";
import type { Line, LineList, LineProduct } from "./functions.ts";

/** A service that begins with the list of overdraft lines. */
export interface LineService {
  /** The name of its object. */
  tag: string;
  view: string;
  page: string;
  productCode: LineProduct;
  note(): string;
  /** What a tap on a line leads to. */
  open(line: Line, opened: OpenedLines): void;
}

/** What a line's pages need to know of the list that they were opened from. */
export interface OpenedLines {
  visit: Visit;
  categoryCode: string;
  /** The day on which the bank books. */
  workingDate?: string;
  /** What the list was asked for under. */
  clientRequestId?: string;
}

export function openLineList(service: LineService, entry: RouteEntry): void {
  if (!requireLogin(`${service.tag}.startPage`, [entry])) return;
  const visit = startVisit(service.page);
  const { categoryCode = "" } = entry;
  const { productCode } = service;
  const clientRequestId = String(getClientRequestId());
  loadPage(service.view, () =>
    visit.ask(
      "getListOverDraft",
      { header: { categoryCode, productCode, clientRequestId }, _signature: "header" },
      { done: (list) => showLines(service, list, { visit, categoryCode, workingDate: list.coreWorkingDate, clientRequestId }) },
    ),
  );
}

function showLines({ page, note, open }: LineService, list: LineList, opened: OpenedLines): void {
  const { lines, totalUsed } = readLines(list);
  showCreditList(page, {
    owner: lines[0]?.ovdOwner,
    cards: lines.map((line) => lineCard(line, () => open(line, opened))),
    none: getText("b.ovd.null"),
    note: note(),
    total: { label: getText("bankService.loan.query.tongsotiendathauchi"), amount: totalUsed },
  });
}

/** The lines of an answer. What is used of them may come with a minus sign, which says nothing more. */
export function readLines({ listOverDraft, ovdTotalUtilisation }: LineList) {
  const unsigned = (amount?: string | number) => String(amount ?? "").replace("-", "");
  return {
    lines: toArrayObject(listOverDraft).map((line) => ({ ...line, ovdUtilisation: unsigned(line.ovdUtilisation) })),
    totalUsed: unsigned(ovdTotalUtilisation),
  };
}

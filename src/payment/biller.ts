import { startVisit } from "../backend/visit.ts";
import type { RouteEntry, RouteOptions } from "../core/service.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { requireLogin } from "../session/prompt.ts";
import { verifyBillInfo } from "./confirm/confirm.ts";
import { type BillerDefinition, type Flow, noProvider } from "./flow.ts";
import { openQueryPage } from "./query/entry.ts";
import { openAddressBook } from "./query/payee.ts";
import { openListProviders } from "./query/provider.ts";
import { queryBillInfo } from "./query/query.ts";

/** A biller as native and its page's markup call it: one entry, and one function for each tap. */
export type Biller = Record<string, (...args: never[]) => void> & {
  openQueryForm(entry: RouteEntry, options?: RouteOptions): void;
};

export function makeBiller(biller: BillerDefinition): Biller {
  let flow: Flow | undefined;
  // The page comes up only with a visit
  const onFlow = (step: (flow: Flow) => void) => () => flow && step(flow);

  return {
    openQueryForm(entry, options) {
      // After a sign-in the service opens afresh, without what it was handed
      if (!requireLogin(`${biller.tag}.openQueryForm`, [entry])) return;
      const visit = startVisit(biller.page);
      const opened = { biller, visit, categoryCode: entry.categoryCode ?? "", provider: noProvider() };
      flow = opened;
      loadPage(biller.view, () => openQueryPage(opened, entry, options));
    },
    openListProviders: onFlow(openListProviders),
    openAddressBook: onFlow(openAddressBook),
    queryBillInfo: onFlow(queryBillInfo),
    verifyBillInfo: onFlow(verifyBillInfo),
    ...Object.fromEntries(Object.entries(biller.taps ?? {}).map(([name, step]) => [name, onFlow(step)])),
  };
}

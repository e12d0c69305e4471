import { type ServiceTile, serviceOf, SERVICES as TILES } from "../../phone/shell/home/services.ts";
import { UITYPE } from "../../src/core/constants.ts";
import type { LongList, ServiceCall } from "./page.ts";

const WITHOUT_SCREENS: string[] = [UITYPE.APARTMENT, UITYPE.OTHER];

/** All services of native's home screen that have screens. */
export const ALL_SERVICES: Record<string, ServiceCall> = Object.fromEntries(
  TILES.flatMap(({ services }) => services)
    .filter(({ uiType }) => !WITHOUT_SCREENS.includes(uiType))
    .map((service) => [service.en, callOf(service)]),
);

/** The services that are measured: one or two of each feature, each with a view file of its own. */
export const SERVICES: Record<string, ServiceCall> = {
  electricity: tile("Electricity"),
  tuition: tile("Term fees"),
  "open a deposit": tile("Open a deposit"),
  "top-up history": tile("Top-up history"),
  statement: tile("Statement"),
  "secured loan": tile("Secured loan"),
  "send a gift": tile("Send a gift"),
  "game top-up": tile("Game top-up"),
  notifications: ["RouteHelper.openRingPage"],
  "transaction contacts": tile("Transaction contacts"),
  "confirming payments": tile("Confirming payments"),
  feedback: ["RouteHelper.gotoSendOpinionPage"],
  competitions: ["Votes.getCompetitionList"],
  "terms of use": ["RouteHelper.gotoTermUsePage"],
};

/** The services with long lists, and the selectors of their rows. */
export const LONG_LISTS: Record<string, LongList> = {
  notifications: { service: ["RouteHelper.openRingPage"], rows: "#alertPage_list > li:not(.empty)" },
  deposits: { service: tile("Withdraw"), rows: "#redeemSavingsPage_list > li" },
};

/** Returns what native calls for a tile of its home screen, by the tile's English name. */
function tile(name: string): ServiceCall {
  const service = TILES.flatMap(({ services }) => services).find(({ en }) => en === name);
  if (!service) throw new Error(`The phone has no tile "${name}"`);
  return callOf(service);
}

function callOf(service: ServiceTile): ServiceCall {
  return service.opens ? [service.opens] : ["RouteHelper.redirect", JSON.stringify(serviceOf(service, "vi"))];
}

import { makeService, type ServiceTile, SERVICES as TILES } from "../../phone/shell/home/services.ts";
import { UITYPE } from "../../src/core/constants.ts";
import type { LongList, ServiceCall } from "./page.ts";

const WITHOUT_SCREENS: string[] = [UITYPE.APARTMENT, UITYPE.OTHER];

/** All services of native's home screen that have screens. */
export const ALL_SERVICES: Record<string, ServiceCall> = Object.fromEntries(
  TILES.flatMap(({ services }) => services)
    .filter(({ uiType }) => !WITHOUT_SCREENS.includes(uiType))
    .map((service) => [service.en, makeCall(service)]),
);

/** The services to measure: one or two of each feature, each with a view of its own. */
export const MEASURED_SERVICES: Record<string, ServiceCall> = {
  electricity: findTileCall("Electricity"),
  tuition: findTileCall("Term fees"),
  "open a deposit": findTileCall("Open a deposit"),
  "top-up history": findTileCall("Top-up history"),
  statement: findTileCall("Statement"),
  "secured loan": findTileCall("Secured loan"),
  "send a gift": findTileCall("Send a gift"),
  "game top-up": findTileCall("Game top-up"),
  notifications: ["RouteHelper.openRingPage"],
  "transaction contacts": findTileCall("Transaction contacts"),
  "confirming payments": findTileCall("Confirming payments"),
  feedback: ["RouteHelper.gotoSendOpinionPage"],
  competitions: ["Votes.getCompetitionList"],
  "terms of use": ["RouteHelper.gotoTermUsePage"],
};

/** The services with long lists, and the selectors of their rows. */
export const LONG_LISTS: Record<string, LongList> = {
  notifications: { service: ["RouteHelper.openRingPage"], rows: "#alertPage_list > li:not(.empty)" },
  deposits: { service: findTileCall("Withdraw"), rows: "#redeemSavingsPage_list > li" },
};

/** Returns the call with which a tile of native's home screen opens its service. `name` is the tile's English name. */
function findTileCall(name: string): ServiceCall {
  const service = TILES.flatMap(({ services }) => services).find(({ en }) => en === name);
  if (!service) throw new Error(`The phone has no tile "${name}"`);
  return makeCall(service);
}

function makeCall(service: ServiceTile): ServiceCall {
  return service.opens ? [service.opens] : ["RouteHelper.redirect", JSON.stringify(makeService(service, "vi"))];
}

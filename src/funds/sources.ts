import { user } from "../session/user.ts";
import type { Source } from "./functions.ts";

const isWallet = (source: Source): boolean => source.sourceType === "COREPN";
const isCard = (source: Source): boolean => (source.sourceType ?? "").includes("CORECARD");

/** The source's name: the first part of what the back end gives to show. */
export const sourceNameOf = (source: Source): string => source.sourceDisplayName?.split("|")[0] ?? "";
/** A number, which stays on one line. */
const secondPart = (source: Source): string => (source.sourceDisplayName?.split("|")[1] ?? "").replaceAll(" ", "\u00a0");

/** The display name on one line. Where it holds no number the account's own tells it from others; a card's is never shown whole. */
export function sourceLine(source: Source): string {
  const number = secondPart(source) || (isCard(source) ? "" : (source.sourceObjectNumber ?? ""));
  return `${sourceNameOf(source)} ${number}`.trim();
}

/** The number beside the chosen source. An only wallet goes by the customer's own name, a card by its masked number. */
export function numberInBlock(source: Source, all: Source[]): string {
  if (isOnlyWallet(source, all)) return user().name;
  return isCard(source) ? secondPart(source) : (source.sourceObjectNumber ?? "");
}

/** The number in the list of sources, where the back end's own short form comes first. */
export function numberInList(source: Source, all: Source[]): string {
  if (isOnlyWallet(source, all)) return user().name;
  return secondPart(source) || (source.sourceObjectNumber ?? "");
}

const isOnlyWallet = (source: Source, all: Source[]) => isWallet(source) && all.filter(isWallet).length === 1;

/** Payments start from the source that the customer marked as default. */
export function defaultForPayment(all: Source[]): Source | undefined {
  return all.filter((source) => source.sourceDisplayName && source.sourceDefault === "Y").at(-1) ?? all[0];
}

/** Savings, loans and the wallet's services start from the wanted account, else from a primary one, the default first. */
export function defaultForAccount(all: Source[], wanted?: string): Source | undefined {
  const primary = all.filter((source) => source.primarySource === "1");
  return (
    (wanted ? all.filter((source) => source.sourceObjectNumber === wanted).at(-1) : undefined) ??
    primary.find((source) => source.sourceDefault === "Y") ??
    primary.at(-1) ??
    all[0]
  );
}

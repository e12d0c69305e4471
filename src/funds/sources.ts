import { user } from "../session/user.ts";
import type { Source } from "./functions.ts";

const isWallet = (source: Source): boolean => source.sourceType === "COREPN";
const isCard = (source: Source): boolean => (source.sourceType ?? "").includes("CORECARD");

/** Returns the name of a source: the part of the bank's display name before "|". */
export const sourceNameOf = (source: Source): string => source.sourceDisplayName?.split("|")[0] ?? "";
/** Returns the part after "|", the number, with spaces that don't break. */
const secondPart = (source: Source): string => (source.sourceDisplayName?.split("|")[1] ?? "").replaceAll(" ", "\u00a0");

/** Returns name and number on one line. If the display name has no number, the account's own is taken, but never a card's. */
export function sourceLine(source: Source): string {
  const number = secondPart(source) || (isCard(source) ? "" : (source.sourceObjectNumber ?? ""));
  return `${sourceNameOf(source)} ${number}`.trim();
}

/** Returns the number to show beside the chosen source: the account's own, a card's masked one, or for an only wallet the phone number. */
export function numberInBlock(source: Source, all: Source[]): string {
  if (isOnlyWallet(source, all)) return user().name;
  return isCard(source) ? secondPart(source) : (source.sourceObjectNumber ?? "");
}

/** Returns the number to show in the list of sources: the bank's short form, or for an only wallet the customer's phone number. */
export function numberInList(source: Source, all: Source[]): string {
  if (isOnlyWallet(source, all)) return user().name;
  return secondPart(source) || (source.sourceObjectNumber ?? "");
}

const isOnlyWallet = (source: Source, all: Source[]) => isWallet(source) && all.filter(isWallet).length === 1;

/** Picks the source that a payment starts from: the customer's default, else the first. */
export function defaultForPayment(all: Source[]): Source | undefined {
  return all.filter((source) => source.sourceDisplayName && source.sourceDefault === "Y").at(-1) ?? all[0];
}

/** Picks the account that savings, loans and wallet services start from: the wanted one, else a primary one, the default first. */
export function defaultForAccount(all: Source[], wanted?: string): Source | undefined {
  const primary = all.filter((source) => source.primarySource === "1");
  return (
    (wanted ? all.filter((source) => source.sourceObjectNumber === wanted).at(-1) : undefined) ??
    primary.find((source) => source.sourceDefault === "Y") ??
    primary.at(-1) ??
    all[0]
  );
}

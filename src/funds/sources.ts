import { maskCardNumber } from "../screen/paying.ts";
import { user } from "../session/user.ts";
import type { Source } from "./functions.ts";

const isWallet = (source: Source): boolean => source.sourceType === "COREPN";
const isCard = (source: Source): boolean => (source.sourceType ?? "").includes("CORECARD");

/** Returns the name of a source: the part of the bank's display name before "|". */
export const sourceNameOf = (source: Source): string => source.sourceDisplayName?.split("|")[0] ?? "";
/** Returns the number in the bank's display name: the part after "|", with spaces that don't break. */
const displayedNumber = (source: Source): string => (source.sourceDisplayName?.split("|")[1] ?? "").replaceAll(" ", "\u00a0");

/** Returns the number in the bank's display name or, if there is none, the source's own. Of a card it is never the full number. */
function shortNumber(source: Source): string {
  const { sourceObjectNumber: number = "" } = source;
  return displayedNumber(source) || (number && isCard(source) ? maskCardNumber(number) : number);
}

/** Returns a source's name and number on one line. For a card it is never the full number. */
export const sourceLine = (source: Source): string => `${sourceNameOf(source)} ${shortNumber(source)}`.trim();

/** Returns the number to show for the chosen source. A card's number is masked. For the only wallet in `all`, it is the phone number. */
export function chosenSourceNumber(source: Source, all: Source[]): string {
  if (isOnlyWallet(source, all)) return user().userName;
  return isCard(source) ? shortNumber(source) : (source.sourceObjectNumber ?? "");
}

/** Returns a source's number as a list shows it, in the bank's short form if there is one. For the only wallet, it is the phone number. */
export const listedSourceNumber = (source: Source, all: Source[]): string =>
  isOnlyWallet(source, all) ? user().userName : shortNumber(source);

const isOnlyWallet = (source: Source, all: Source[]) => isWallet(source) && all.filter(isWallet).length === 1;

/** Returns the source that a payment starts with: the customer's default, else the first. */
export function defaultPaymentSource(all: Source[]): Source | undefined {
  return all.filter((source) => source.sourceDisplayName && source.sourceDefault === "Y").at(-1) ?? all[0];
}

/** Returns the account to choose at first: the one with the number `wanted`, or else a primary account, or else the first in the list. */
export function defaultAccount(all: Source[], wanted?: string): Source | undefined {
  const primary = all.filter((source) => source.primarySource === "1");
  return (
    (wanted ? all.filter((source) => source.sourceObjectNumber === wanted).at(-1) : undefined) ??
    primary.find((source) => source.sourceDefault === "Y") ??
    primary.at(-1) ??
    all[0]
  );
}

import { safe } from "../core/markup.ts";
import type { Fact } from "../screen/facts.ts";
import type { TextKey } from "../texts/keys.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit, Flag } from "./deposits.ts";

// The texts for the codes that the bank uses for deposits. An unknown code gives an empty text.

const METHODS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.TermDeposit.term_cuoiky",
  DK: "bankService.savings.TermDeposit.Interestreceivingperiod.prepaid",
  MK: "bankService.savings.TermDeposit.term_hangthang",
  QK: "bankService.savings.TermDeposit.term_hangquy",
};

/** Returns the text on when the interest of a deposit is paid, by the bank's code. */
export const interestPaymentText = (method = ""): string => textOf(METHODS[method]);

/** Returns the text on what happens to a deposit when its term ends. */
export function maturityText({ autoRollOver, rolloverType }: Pick<Deposit, "autoRollOver" | "rolloverType">): string {
  if (autoRollOver === "N") return getText("open_savings.hinhthucdaohan.type3");
  if (autoRollOver !== "Y") return "";
  return textOf(
    { I: "open_savings.hinhthucdaohan.type1", P: "open_savings.hinhthucdaohan.type2" }[rolloverType ?? ""] as TextKey | undefined,
  );
}

/** Returns the text on how the customer can follow a deposit: always in the app, perhaps also by email and with a paper from a branch. */
export function followText(followType: string | undefined, hasMail: boolean): string {
  const mail = hasMail ? `, ${getText("open_saving.methodfollow.email")}` : "";
  const paper = followType === "ON" ? getText("b.qs.and") + getText("open_saving.methodfollow.quay") : "";
  return getText("open_saving.methodfollow.online") + mail + paper;
}

/** Returns the fact on the length of a term, such as "Kỳ hạn (tháng): 06". */
export const termFact = (unit = "", length = ""): Fact => [
  `${getText("bankService.savings.TermDeposit.viewinfo.term").trim()} (${unit})`,
  length,
];

/** Returns the fact on the term of a deposit. A term in weeks comes from the bank in days. */
export function depositTermFact({ accountClass = "", period = "" }: Deposit): Fact {
  if (!accountClass.includes("W")) return termFact(getText("common.month"), period);
  return termFact(getText("common.week"), { "07": "01", "14": "02", "21": "03" }[period] ?? period);
}

/** True when one of the bank's flags is set, as a boolean or as text. */
export const isTrue = (flag: Flag | undefined): boolean => flag === true || flag === "true";

/** True for products whose payout at maturity isn't shown if they were opened at a counter. The caller checks the channel. */
export function isMaturityAmountHidden(accountClass?: unknown): boolean {
  const name = typeof accountClass === "string" ? accountClass.toUpperCase() : "";
  return /^[VN]Y.*2[234]$/.test(name) || /^[VN]M.*(69|87)$/.test(name);
}

/** Returns who referred the customer: the number, with the name above it if the bank has one. */
export const referrerText = (name: string | undefined, number: string) => (name ? safe`${name}<br>${number}` : number);

const textOf = (key: TextKey | undefined) => (key ? getText(key) : "");

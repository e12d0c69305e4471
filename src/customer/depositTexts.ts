import { safe } from "../core/markup.ts";
import type { Fact } from "../screen/facts.ts";
import type { TextKey } from "../texts/keys.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit, Flag } from "./deposits.ts";

// The texts for the codes that the bank uses for deposits. An unknown code gives an empty text.

const INTEREST_PAYMENTS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.TermDeposit.term_cuoiky",
  DK: "bankService.savings.TermDeposit.Interestreceivingperiod.prepaid",
  MK: "bankService.savings.TermDeposit.term_hangthang",
  QK: "bankService.savings.TermDeposit.term_hangquy",
};

/** Returns the text on when the interest of a deposit is paid, for one of the bank's codes. */
export const interestPaymentText = (code = ""): string => textOf(INTEREST_PAYMENTS[code]);

/** Returns the text on what the bank does with a deposit at the end of its term: renew it, with or without the interest, or pay it out. */
export function maturityText({ autoRollOver, rolloverType }: Pick<Deposit, "autoRollOver" | "rolloverType">): string {
  if (autoRollOver === "N") return getText("open_savings.hinhthucdaohan.type3");
  if (autoRollOver !== "Y") return "";
  return textOf(
    { I: "open_savings.hinhthucdaohan.type1", P: "open_savings.hinhthucdaohan.type2" }[rolloverType ?? ""] as TextKey | undefined,
  );
}

/** Returns the text on how the customer gets news of a deposit: in the app, perhaps by email, and for "ON" also on paper from a branch. */
export function followText(followType: string | undefined, hasEmail: boolean): string {
  const mail = hasEmail ? `, ${getText("open_saving.methodfollow.email")}` : "";
  const paper = followType === "ON" ? getText("b.qs.and") + getText("open_saving.methodfollow.quay") : "";
  return getText("open_saving.methodfollow.online") + mail + paper;
}

/** Returns label and value of a term's length, such as "Kỳ hạn (tháng)" and "06". Pass `unit` in the app's language. */
export const termFact = (unit = "", length = ""): Fact => [
  `${getText("bankService.savings.TermDeposit.viewinfo.term").trim()} (${unit})`,
  length,
];

/** Returns label and value of a deposit's term, such as "Kỳ hạn (tháng)" and "06". For some products the term is in weeks. */
export function depositTermFact({ accountClass = "", period = "" }: Deposit): Fact {
  if (!accountClass.includes("W")) return termFact(getText("common.month"), period);
  return termFact(getText("common.week"), { "07": "01", "14": "02", "21": "03" }[period] ?? period);
}

/** True for a flag of the bank's that is set, be it a boolean or a text. */
export const isFlagSet = (flag: Flag | undefined): boolean => flag === true || flag === "true";

/** True if the payout at maturity is hidden for this product. That only holds for deposits opened at a branch: the caller has to check. */
export function isMaturityAmountHidden(accountClass?: unknown): boolean {
  const name = typeof accountClass === "string" ? accountClass.toUpperCase() : "";
  return /^[VN]Y.*2[234]$/.test(name) || /^[VN]M.*(69|87)$/.test(name);
}

/** Returns who referred the customer, as HTML or text: their name, if the bank has it, above their number. */
export const referrerText = (name: string | undefined, number: string) => (name ? safe`${name}<br>${number}` : number);

const textOf = (key: TextKey | undefined) => (key ? getText(key) : "");

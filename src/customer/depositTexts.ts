import { safe } from "../core/markup.ts";
import type { Fact } from "../screen/facts.ts";
import type { TextKey } from "../texts/keys.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit, Flag } from "./deposits.ts";

// The codes that the bank uses for deposits, in words. A code that isn't known has none.

const METHODS: Record<string, TextKey | undefined> = {
  CK: "bankService.savings.TermDeposit.term_cuoiky",
  DK: "bankService.savings.TermDeposit.Interestreceivingperiod.prepaid",
  MK: "bankService.savings.TermDeposit.term_hangthang",
  QK: "bankService.savings.TermDeposit.term_hangquy",
};

/** When the interest is paid. */
export const methodText = (method = ""): string => textOf(METHODS[method]);

/** What becomes of the deposit when its term ends. */
export function maturityText({ autoRollOver, rolloverType }: Pick<Deposit, "autoRollOver" | "rolloverType">): string {
  if (autoRollOver === "N") return getText("open_savings.hinhthucdaohan.type3");
  if (autoRollOver !== "Y") return "";
  return textOf(
    { I: "open_savings.hinhthucdaohan.type1", P: "open_savings.hinhthucdaohan.type2" }[rolloverType ?? ""] as TextKey | undefined,
  );
}

/** How the customer follows the deposit: always here; by mail too, and on paper from a branch. */
export function followText(followType: string | undefined, hasMail: boolean): string {
  const mail = hasMail ? `, ${getText("open_saving.methodfollow.email")}` : "";
  const paper = followType === "ON" ? getText("b.qs.and") + getText("open_saving.methodfollow.quay") : "";
  return getText("open_saving.methodfollow.online") + mail + paper;
}

/** "Kỳ hạn (tháng): 06". */
export const termFact = (unit = "", length = ""): Fact => [
  `${getText("bankService.savings.TermDeposit.viewinfo.term").trim()} (${unit})`,
  length,
];

/** The term of a deposit. One in weeks comes in days. */
export function termRow({ accountClass = "", period = "" }: Deposit): Fact {
  if (!accountClass.includes("W")) return termFact(getText("common.month"), period);
  return termFact(getText("common.week"), { "07": "01", "14": "02", "21": "03" }[period] ?? period);
}

export const isTrue = (flag: Flag | undefined): boolean => flag === true || flag === "true";

/** Of these products, opened at a counter, the bank doesn't say what they bring at maturity. */
export function checkAccountClass(accountClass?: unknown): boolean {
  const name = typeof accountClass === "string" ? accountClass.toUpperCase() : "";
  return /^[VN]Y.*2[234]$/.test(name) || /^[VN]M.*(69|87)$/.test(name);
}

/** Who has referred the customer: a name, if the bank has one, over the number. */
export const referrerText = (name: string | undefined, number: string) => (name ? safe`${name}<br>${number}` : number);

const textOf = (key: TextKey | undefined) => (key ? getText(key) : "");

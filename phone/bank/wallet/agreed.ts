import { asAsked, asSent } from "../answers.ts";
import { type Desk, Refusal } from "../desk.ts";

/** Refuses a request of which not everything is as agreed, and names the first part that isn't. */
export function holdTo({ say }: Desk, parts: Record<string, boolean>): void {
  const [broken] = Object.entries(parts).find(([, isAsAgreed]) => !isAsAgreed) ?? [];
  if (broken) throw new Refusal("ZLV-0400", `${say("Yêu cầu không đúng quy định", "The request isn't as agreed")}: ${broken}`);
}

/** Whether the app has brought a record back as the bank has sent it. */
export const isWhole = (back: object, { ...told }: object): boolean =>
  JSON.stringify(back) === JSON.stringify(Object.values(asAsked({ told: asSent(told) }))[0]);

/** The header with what only some functions carry in it. */
export const wholeHeader = ({ header }: Desk): Record<string, unknown> => ({ ...header });

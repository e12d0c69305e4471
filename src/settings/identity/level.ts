import { entryOf, format } from "../../core/values.ts";
import { say } from "../../texts/texts.ts";

/** What the bank says of how a customer has been identified. */
export interface Identified {
  identifyId?: string;
  registerInfoBy?: string;
  registerVerifyStatus?: string;
}

/** Ways to be identified better, as the page lists them. */
export type Way = "online" | "internetBanking" | "counter";

/** Those that are open to a customer. Nothing for whoever needs no more. */
export function waysFor({ identifyId, registerInfoBy, registerVerifyStatus }: Identified): Way[] | undefined {
  const isFromOldBooks = registerInfoBy === "OLDDB" && registerVerifyStatus === "0";
  if (identifyId === "0" && isFromOldBooks) return ["online", "counter"];
  if (identifyId === "2") return ["internetBanking", "counter"];
  const isOpen = ["0", "21", "22"].includes(identifyId ?? "") || (identifyId === "1" && isFromOldBooks);
  return isOpen ? ["online", "internetBanking", "counter"] : undefined;
}

/** Shown to the customer: of five stars, and in words. */
export interface Level {
  stars: number;
  text(): string;
  /** A branch can do better still. */
  improves?: boolean;
}

const verified = (how: string) =>
  format(say("Mức xác thực tài khoản của Quý khách: {0}", "Your account has been verified {0}"), how);

const byInternetBanking: Level = {
  stars: 4,
  text: () => verified(say("qua Internet Banking", "by internet banking")),
  improves: true,
};

const LEVELS: Record<string, Level | undefined> = {
  "1": { stars: 5, text: () => verified(say("tại quầy giao dịch", "at a branch")) },
  "3": { stars: 3, text: () => verified(say("qua đại lý", "by an agent")) },
  "4": { stars: 4, text: () => verified(say("qua hệ thống bưu điện", "at a post office")) },
  "5": { stars: 5, text: () => verified(say("theo xác thực tại đơn vị khác", "by another company")) },
  "23": byInternetBanking,
  "24": byInternetBanking,
};

const NONE: Level = {
  stars: 0,
  text: () => say("Tài khoản của Quý khách chưa được xác thực", "Your account hasn't been verified yet"),
};

export const levelOf = ({ identifyId = "" }: Identified): Level => entryOf(LEVELS, identifyId) ?? NONE;

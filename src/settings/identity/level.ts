import { format, ownValue } from "../../core/values.ts";
import { say } from "../../texts/texts.ts";

/** The bank's codes for how a customer's identity has been verified. */
export interface Verification {
  identifyId?: string;
  registerInfoBy?: string;
  registerVerifyStatus?: string;
}

/** A way to verify a customer's identity, by its name on the page. */
export type VerificationWay = "online" | "internetBanking" | "counter";

/** Returns the ways in which the customer can still verify their identity, or undefined if there are none. */
export function waysToVerify({ identifyId, registerInfoBy, registerVerifyStatus }: Verification): VerificationWay[] | undefined {
  const isFromOldBooks = registerInfoBy === "OLDDB" && registerVerifyStatus === "0";
  if (identifyId === "0" && isFromOldBooks) return ["online", "counter"];
  if (identifyId === "2") return ["internetBanking", "counter"];
  const isOpen = ["0", "21", "22"].includes(identifyId ?? "") || (identifyId === "1" && isFromOldBooks);
  return isOpen ? ["online", "internetBanking", "counter"] : undefined;
}

/** How well a customer's identity is verified, as they see it: in up to five stars and in words. */
export interface VerificationLevel {
  stars: number;
  text(): string;
  /** True when the customer can get a higher level at a branch. */
  canImprove?: boolean;
}

const verifiedText = (how: string) =>
  format(say("Mức xác thực tài khoản của Quý khách: {0}", "Your account has been verified {0}"), how);

const byInternetBanking: VerificationLevel = {
  stars: 4,
  text: () => verifiedText(say("qua Internet Banking", "by internet banking")),
  canImprove: true,
};

const LEVELS: Record<string, VerificationLevel | undefined> = {
  "1": { stars: 5, text: () => verifiedText(say("tại quầy giao dịch", "at a branch")) },
  "3": { stars: 3, text: () => verifiedText(say("qua đại lý", "by an agent")) },
  "4": { stars: 4, text: () => verifiedText(say("qua hệ thống bưu điện", "at a post office")) },
  "5": { stars: 5, text: () => verifiedText(say("theo xác thực tại đơn vị khác", "by another company")) },
  "23": byInternetBanking,
  "24": byInternetBanking,
};

const NOT_VERIFIED: VerificationLevel = {
  stars: 0,
  text: () => say("Tài khoản của Quý khách chưa được xác thực", "Your account hasn't been verified yet"),
};

export const verificationLevelOf = ({ identifyId = "" }: Verification): VerificationLevel =>
  ownValue(LEVELS, identifyId) ?? NOT_VERIFIED;

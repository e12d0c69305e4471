import { sayNotYet } from "./otherScreens.ts";

/** Promotions have no screen yet. */
export function getPromotionById(_id: string): void {
  sayNotYet();
}

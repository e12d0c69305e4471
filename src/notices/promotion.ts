import { sayNotYet } from "./screens.ts";

/** Promotions have no screen yet. */
export function getPromotionById(_id: string): void {
  sayNotYet();
}

import { signedIn } from "../session/prompt.ts";
import { openIdentity } from "./identity/page.ts";
import "./settings.css";

/** Shares its object with the way to confirm payments. */
export const names = {
  AuthenAccount: { startPage: signedIn(openIdentity) },
};

import { signedIn } from "../session/prompt.ts";
import { openVerification } from "./identity/page.ts";
import "./settings.css";

/**
 * The functions of a service that isn't offered yet. Their object `AuthenAccount` also has the one that opens how payments are confirmed.
 */
export const names = {
  AuthenAccount: { startPage: signedIn(openVerification) },
};

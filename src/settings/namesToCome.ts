import { signedIn } from "../session/prompt.ts";
import { openVerification } from "./identity/page.ts";
import "./settings.css";

/** The function of a service that customers don't have yet. The object `AuthenAccount` also has `openAuthenPage`, from `names.ts`. */
export const names = {
  AuthenAccount: { startPage: signedIn(openVerification) },
};

import { signedIn } from "../session/prompt.ts";
import { openRegistration } from "./registration/register.ts";

/** The registration that the notice for customers without a file opens, if it is switched on. */
export const names = { CifOBJ: { registerCif: signedIn(openRegistration) } };

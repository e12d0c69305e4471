import { signedIn } from "../session/prompt.ts";
import { openRegistration } from "./registration/register.ts";

/** The registration with the bank. If it is switched on, the page for customers without a customer file offers it. */
export const names = { CifOBJ: { registerCif: signedIn(openRegistration) } };

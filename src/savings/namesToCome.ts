import { signedIn } from "../session/prompt.ts";
import { registerCif } from "./registration/register.ts";

/** What the notice for a customer without a file calls, once the registration is offered. */
export const names = { CifOBJ: { registerCif: signedIn(registerCif) } };

import { say } from "../../texts/texts.ts";
import type { Candidate } from "../functions.ts";

/** The bank writes "SBD: 012" in both languages. */
const NAME = /^(SBD|STT): */;

/** What a candidate's page says below their name, as a rule their number. */
export const codeOf = ({ candidateDesc = "" }: Candidate): string => candidateDesc.replace(NAME, say("$&", "No. "));

/** The number alone, as lists show it. */
export const numberOf = ({ candidateDesc = "" }: Candidate): string => candidateDesc.replace(NAME, "").trim();

import { say } from "../../texts/texts.ts";
import type { Candidate } from "../functions.ts";

/** The bank writes "SBD: 012" in both languages. */
const NUMBER_LABEL = /^(SBD|STT): */;

/** Returns the line below a candidate's name: usually their number, such as "No. 012". */
export const numberLine = ({ candidateDesc = "" }: Candidate): string => candidateDesc.replace(NUMBER_LABEL, say("$&", "No. "));

/** Returns a candidate's number alone, such as "012". */
export const candidateNumber = ({ candidateDesc = "" }: Candidate): string => candidateDesc.replace(NUMBER_LABEL, "").trim();

import { depositRecords } from "./depositRecords.ts";
import { openings } from "./openings.ts";
import { pots } from "./pots.ts";
import { registrations } from "./registrations.ts";
import { withdrawals } from "./withdrawals.ts";

/** All functions of the bank for deposits. */
export const savings = { ...depositRecords, ...openings, ...withdrawals, ...pots, ...registrations };

import { depositRecords } from "./depositRecords.ts";
import { openings } from "./openings.ts";
import { pots } from "./pots.ts";
import { registrations } from "./registrations.ts";
import { settlements } from "./settlements.ts";

/** All that the app asks about deposits. */
export const savings = { ...depositRecords, ...openings, ...settlements, ...pots, ...registrations };

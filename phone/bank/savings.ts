import { depositRecords } from "./depositRecords.ts";

/** All that the app asks about deposits. */
export const savings = { ...depositRecords };

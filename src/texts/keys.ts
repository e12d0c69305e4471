import type vietnamese from "./vi/index.ts";

/** A key of the table of texts. This file imports only the table's type: the page loads the table at run time. */
export type TextKey = keyof typeof vietnamese;

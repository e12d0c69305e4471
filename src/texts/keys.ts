import type vietnamese from "./vi/index.ts";

/** A key that has a text. Only the type is taken from the table, which the page fetches at run time. */
export type TextKey = keyof typeof vietnamese;

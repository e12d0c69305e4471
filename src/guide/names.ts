import { gotoPage } from "./page.ts";

export const names = { UserGuide: { gotoPage } };

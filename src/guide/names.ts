import { openGuide } from "./page.ts";

export const names = { UserGuide: { gotoPage: openGuide } };

import type { TextKey } from "./keys.ts";

/** The texts whose "{0}" is the support hotline. It is filled in once, when a table is loaded. */
export const HOTLINE_TEXTS = [
  "thongbao.loiHeThong",
  "mes.system_error",
  "mes.connect_error",
  "mes.unresponsive_host",
  "mes.service_error",
] as const satisfies readonly TextKey[];

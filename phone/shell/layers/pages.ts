import type { Phone } from "../../phone.ts";
import type { ShellPart } from "../plugin.ts";
import { pickPhotoFile } from "./photos.ts";
import { pickArea } from "./places.ts";

const PAGES = {
  "com.pennivo.plugins.SearchAreaPlugin": pickArea,
  "com.pennivo.plugins.TakePhotoPlugin": pickPhotoFile,
};

/** Makes native's action that opens one of Android's own screens by its class name. */
export const makePageActions = (phone: Phone) =>
  ({
    Platform: { openPage: ([page]) => PAGES[page](phone) },
  }) satisfies ShellPart;

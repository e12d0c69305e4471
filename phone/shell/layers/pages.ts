import type { Phone } from "../../phone.ts";
import type { Part } from "../plugin.ts";
import { pickPhotoFile } from "./photos.ts";
import { pickArea } from "./places.ts";

const PAGES = {
  "com.pennivo.plugins.SearchAreaPlugin": pickArea,
  "com.pennivo.plugins.TakePhotoPlugin": pickPhotoFile,
};

/** The pages of Android's own that the page opens by their class names. */
export const pages = (phone: Phone) =>
  ({
    Platform: { openPage: ([page]) => PAGES[page](phone) },
  }) satisfies Part;

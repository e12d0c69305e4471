import type { Visit } from "../../backend/visit.ts";
import type { PhotoLimits, photoList } from "../../screen/photos.ts";
import type { Service, ServiceGroup } from "./functions.ts";

export const PAGE = "sendOpinionPage";

/** What the customer is about to tell the bank, beside what the page's fields hold. */
export interface Feedback {
  visit: Visit;
  group?: ServiceGroup;
  /** Those of the group, once they have been asked for. */
  services: { items?: Service[] };
  service?: Service;
  photos: ReturnType<typeof photoList>;
  /** As native's configuration last gave them. */
  limits: PhotoLimits;
}

import type { Visit } from "../../backend/visit.ts";
import type { PhotoLimits, photoList } from "../../screen/photos.ts";
import type { Service, ServiceGroup } from "./functions.ts";

export const PAGE = "sendOpinionPage";

/** What the customer has chosen for their feedback, besides what they have typed into the page's fields. */
export interface Feedback {
  visit: Visit;
  group?: ServiceGroup;
  /** The services of the group, once they are loaded. */
  services: { items?: Service[] };
  service?: Service;
  photos: ReturnType<typeof photoList>;
  /** The limits on photos, as native's configuration last gave them. */
  limits: PhotoLimits;
}

import type { Visit } from "../../backend/visit.ts";
import type { PhotoLimits, photoList } from "../../screen/photos.ts";
import type { FeedbackService, ServiceGroup } from "./functions.ts";

export const PAGE = "sendOpinionPage";

/** What the customer has chosen on the feedback page, without what they have typed into its fields. */
export interface FeedbackForm {
  visit: Visit;
  group?: ServiceGroup;
  /** The services of `group`, once the customer has opened their list. */
  services: { items?: FeedbackService[] };
  service?: FeedbackService;
  photos: ReturnType<typeof photoList>;
  /** The limits on photos, as the bank's configuration last gave them. */
  limits: PhotoLimits;
}

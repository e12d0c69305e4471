import { startVisit } from "../../backend/visit.ts";
import { isIOS } from "../../native/device.ts";
import { readPhotos } from "../../native/photos.ts";
import { choosePhoto, takePhoto } from "../../native/pickers.ts";
import { growingText } from "../../platform/widgets/growingText.ts";
import { find } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { photoList } from "../../screen/photos.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { type Feedback, PAGE } from "./feedback.ts";
import { sendFeedback } from "./send.ts";
import { pickService, pickServiceGroup, showPickedService } from "./services.ts";

const TEXT = `#${PAGE}_meg`;

/** Opens the page on which customers send feedback or report an error. They needn't be signed in. */
export function openFeedback(): void {
  const visit = startVisit(PAGE);
  loadPage("view/term-of-use/opinion", () => {
    const [list] = find(`#${PAGE} .list-img`);
    if (!list) return;
    const feedback: Feedback = { visit, services: {}, photos: photoList(list), limits: {} };
    feedback.photos.set([]);
    showPickedService(feedback);
    setValueElement(`#${PAGE}_user`, user().name || "User");
    setValueElement(`#${PAGE}_email`, user().customer.email);
    clearElement(TEXT);
    bindClick(`#${PAGE}_form_service`, () => pickServiceGroup(feedback));
    bindClick(`#${PAGE}_service`, () => pickService(feedback));
    bindClick(`#${PAGE}_img`, () => addPhotos(feedback));
    bindClick(`#${PAGE}_continue`, () => sendFeedback(feedback));
    changePage(PAGE, () => {
      for (const text of find(TEXT)) if (text instanceof HTMLTextAreaElement) growingText(text);
    });
  });
}

/** Lets the customer add photos to their feedback: several at once on iOS, one at a time on Android. */
function addPhotos({ visit, photos }: Feedback): void {
  const add = visit.here((reply: unknown) => photos.add(readPhotos(reply)));
  if (isIOS()) choosePhoto({ retType: "BASE64", isMultiple: "Y", maxSelection: 8, maxSize: 1024 }, add);
  else takePhoto({ type: "all" }, add);
}

import { startVisit } from "../../backend/visit.ts";
import { isIOS } from "../../native/device.ts";
import { readPhotos } from "../../native/photos.ts";
import { choosePhoto, takePhotoOnAndroid } from "../../native/pickers.ts";
import { growWithText } from "../../platform/widgets/growingText.ts";
import { find } from "../../screen/elements.ts";
import { clearElement, writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { photoList } from "../../screen/photos.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { type FeedbackForm, PAGE } from "./form.ts";
import { sendFeedback } from "./send.ts";
import { pickService, pickServiceGroup, showPickedService } from "./services.ts";

const TEXT = `#${PAGE}_meg`;

/** Opens the page on which customers send feedback or report an error. They needn't be signed in. */
export function openFeedback(): void {
  const visit = startVisit(PAGE);
  loadView("view/term-of-use/opinion", () => {
    const [list] = find(`#${PAGE} .list-img`);
    if (!list) return;
    const form: FeedbackForm = { visit, services: {}, photos: photoList(list), limits: {} };
    form.photos.set([]);
    showPickedService(form);
    writeValue(`#${PAGE}_user`, user().userName || "User");
    writeValue(`#${PAGE}_email`, user().customer.email);
    clearElement(TEXT);
    bindClick(`#${PAGE}_form_service`, () => pickServiceGroup(form));
    bindClick(`#${PAGE}_service`, () => pickService(form));
    bindClick(`#${PAGE}_img`, () => addPhotos(form));
    bindClick(`#${PAGE}_continue`, () => sendFeedback(form));
    changePage(PAGE, () => {
      for (const text of find(TEXT)) if (text instanceof HTMLTextAreaElement) growWithText(text);
    });
  });
}

/** Lets the customer add photos to their feedback: several at once on iOS, one at a time on Android. */
function addPhotos({ visit, photos }: FeedbackForm): void {
  const add = visit.unlessLeft((answer: unknown) => photos.add(readPhotos(answer)));
  if (isIOS()) choosePhoto({ retType: "BASE64", isMultiple: "Y", maxSelection: 8, maxSize: 1024 }, add);
  else takePhotoOnAndroid({ type: "all" }, add);
}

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
import { pickGroup, pickService, showPicked } from "./services.ts";

const TEXT = `#${PAGE}_meg`;

/** Takes a comment or an error report, from whoever has one. */
export function openFeedback(): void {
  const visit = startVisit(PAGE);
  loadPage("view/term-of-use/opinion", () => {
    const [list] = find(`#${PAGE} .list-img`);
    if (!list) return;
    const feedback: Feedback = { visit, services: {}, photos: photoList(list), limits: {} };
    feedback.photos.set([]);
    showPicked(feedback);
    setValueElement(`#${PAGE}_user`, user().name || "User");
    setValueElement(`#${PAGE}_email`, user().customer.email);
    clearElement(TEXT);
    bindClick(`#${PAGE}_form_service`, () => pickGroup(feedback));
    bindClick(`#${PAGE}_service`, () => pickService(feedback));
    bindClick(`#${PAGE}_img`, () => addPhotos(feedback));
    bindClick(`#${PAGE}_continue`, () => sendFeedback(feedback));
    changePage(PAGE, () => {
      for (const text of find(TEXT)) if (text instanceof HTMLTextAreaElement) growingText(text);
    });
  });
}

/** Only iOS lets the customer choose several at once. */
function addPhotos({ visit, photos }: Feedback): void {
  const add = visit.here((reply: unknown) => photos.add(readPhotos(reply)));
  if (isIOS()) choosePhoto({ retType: "BASE64", isMultiple: "Y", maxSelection: 8, maxSize: 1024 }, add);
  else takePhoto({ type: "all" }, add);
}

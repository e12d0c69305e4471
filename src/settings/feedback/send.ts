import { runOrder } from "../../backend/order.ts";
import { showResult } from "../../backend/result.ts";
import { isEmail } from "../../core/checks.ts";
import { escapeText } from "../../core/values.ts";
import { getAppVersion, isIOS } from "../../native/device.ts";
import { getMobileConfig } from "../../native/storedData.ts";
import { deviceFacts } from "../../platform/host.ts";
import { readFieldForBank } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { photoProblem } from "../../screen/photos.ts";
import { startWaiting } from "../../screen/place/waiting.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import { type Feedback, PAGE } from "./feedback.ts";

const RESULT = "sendOpinionSuccessPage";

/** Sends the feedback on the page to the bank. If something is missing or not valid, tells the customer instead. */
export function sendFeedback(feedback: Feedback): void {
  const email = readFieldForBank(`#${PAGE}_email`);
  const text = readFieldForBank(`#${PAGE}_meg`);
  const photos = feedback.photos.get();
  // The address that the bank has for the customer needs no check
  if (email && email !== user().customer.email && !isEmail(email))
    return popUp(say("Email không hợp lệ", "This email address isn't valid"));
  if (!text && photos.length === 0) return popUp(say("Nội dung góp ý ko được để trống", "Please write something or add a photo"));
  if (photos.length === 0) return sendToBank(feedback, email, text);
  fetchPhotoLimits(feedback, () => {
    const problem = photoProblem(photos, feedback.limits);
    if (problem) popUp(problem);
    else sendToBank(feedback, email, text);
  });
}

/** Gets the limits on photos from native's configuration, then runs `done`. A limit that native doesn't give stays as it was. */
function fetchPhotoLimits({ visit, limits }: Feedback, done: () => void): void {
  const end = startWaiting();
  const read = (parName: string, goOn: (value?: string) => void) =>
    getMobileConfig(
      { parCode: "FEED_BACK_CONFIG", parName },
      visit.here((entry) => goOn(entry?.parValue)),
    );
  read("MAX_SIZE_IMAGE", (kilobytes) => {
    limits.kilobytes = kilobytes || limits.kilobytes;
    read("MAX_NUMBER_IMAGE", (number) => {
      limits.number = number || limits.number;
      end();
      done();
    });
  });
}

function sendToBank({ service = {}, photos }: Feedback, email: string, text: string): void {
  const { providerType = "", providerCode = "", providerName = "" } = service;
  runOrder(
    "addFeedbackProcess",
    {
      header: { categoryCode: providerType, providerCode },
      email,
      phoneNumber: readFieldForBank(`#${PAGE}_user`),
      appVersion: getAppVersion(),
      os: `${isIOS() ? "IOS" : "ANDROID"}: ${deviceFacts()?.version}`,
      feedBack: text,
      fileUrl: photos.get(),
      providerName: escapeText(providerName),
      imageType: isIOS() ? "jpg" : "jpeg",
    },
    {
      signed: [],
      done() {
        // The photos may show a card or a bill, and don't stay on the page
        photos.set([]);
        showResult(RESULT);
      },
      isRepeatable: true,
      whereToCheck: say("Nội dung góp ý vẫn còn trên trang này.", "What you have written is still on this page."),
    },
  );
}

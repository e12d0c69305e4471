import { runOrder } from "../../backend/order.ts";
import { fillAndOpenReceipt } from "../../backend/result.ts";
import { isEmail } from "../../core/checks.ts";
import { escapeText } from "../../core/values.ts";
import { getAppVersion, isIOS } from "../../native/device.ts";
import { fetchConfigSetting } from "../../native/storedData.ts";
import { deviceInfo } from "../../platform/host.ts";
import { readFieldForBank } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { photoProblem } from "../../screen/photos.ts";
import { startWaiting } from "../../screen/place/waiting.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import { type FeedbackForm, PAGE } from "./form.ts";

const RESULT = "sendOpinionSuccessPage";

/** Sends the feedback and its photos to the bank, and opens the receipt. If something is missing or invalid, tells the customer instead. */
export function sendFeedback(form: FeedbackForm): void {
  const email = readFieldForBank(`#${PAGE}_email`);
  const text = readFieldForBank(`#${PAGE}_meg`);
  const photos = form.photos.get();
  // The address that the bank has for the customer needs no check
  if (email && email !== user().customer.email && !isEmail(email))
    return popUp(say("Email không hợp lệ", "This email address isn't valid"));
  if (!text && photos.length === 0) return popUp(say("Nội dung góp ý ko được để trống", "Please write something or add a photo"));
  if (photos.length === 0) return sendToBank(form, email, text);
  fetchPhotoLimits(form, () => {
    const problem = photoProblem(photos, form.limits);
    if (problem) popUp(problem);
    else sendToBank(form, email, text);
  });
}

/** Reads the limits on photos from the bank's configuration, then runs `done`. A limit that is missing there stays as it was. */
function fetchPhotoLimits({ visit, limits }: FeedbackForm, done: () => void): void {
  const end = startWaiting();
  const readLimit = (parName: string, onRead: (value?: string) => void) =>
    fetchConfigSetting(
      { parCode: "FEED_BACK_CONFIG", parName },
      visit.unlessLeft((setting) => onRead(setting?.parValue)),
    );
  readLimit("MAX_SIZE_IMAGE", (kilobytes) => {
    limits.kilobytes = kilobytes || limits.kilobytes;
    readLimit("MAX_NUMBER_IMAGE", (number) => {
      limits.number = number || limits.number;
      end();
      done();
    });
  });
}

function sendToBank({ service = {}, photos }: FeedbackForm, email: string, text: string): void {
  const { providerType = "", providerCode = "", providerName = "" } = service;
  runOrder(
    "addFeedbackProcess",
    {
      header: { categoryCode: providerType, providerCode },
      email,
      phoneNumber: readFieldForBank(`#${PAGE}_user`),
      appVersion: getAppVersion(),
      os: `${isIOS() ? "IOS" : "ANDROID"}: ${deviceInfo()?.version}`,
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
        fillAndOpenReceipt(RESULT);
      },
      isRepeatable: true,
      whereToCheck: say("Nội dung góp ý vẫn còn trên trang này.", "What you have written is still on this page."),
    },
  );
}

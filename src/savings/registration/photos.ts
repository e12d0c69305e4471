import type { Visit } from "../../backend/visit.ts";
import { isPicture } from "../../core/markup.ts";
import type { Identity } from "../../customer/file.ts";
import { isAndroid, isIOS } from "../../native/device.ts";
import { readPhotoFile, readPhotos } from "../../native/photos.ts";
import { callNative } from "../../platform/host.ts";
import { find } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPhoto } from "../../screen/photos.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";

/** One of the four frames. */
interface Frame {
  button: string;
  /** By which native names the photo. */
  type: string;
  file: string;
  /** The picture that the bank has already, and under which name a new one goes. */
  stored: "uniqueImageFront" | "uniqueImageBack" | "sign1" | "sign2";
  encoded: string;
  /** By which the bank knows that there is a new one. */
  chosen: string;
  /** What is said when there is neither; nothing where the customer may leave it. */
  missing?: () => string;
}

export const FRAMES: Frame[] = [
  {
    button: "guiTKCoKyHanPage_upload1",
    type: "CMT_T",
    file: "_cmnd_t.png",
    stored: "uniqueImageFront",
    encoded: "encodedUniqueImageFront",
    chosen: "choosecmt_truoc",
    missing: () => say("Quý khách vui lòng tải ảnh định danh mặt trước", "Please add a photo of your document's front"),
  },
  {
    button: "guiTKCoKyHanPage_upload2",
    type: "CMT_S",
    file: "_cmnd_s.png",
    stored: "uniqueImageBack",
    encoded: "encodedUniqueImageBack",
    chosen: "choosecmt_sau",
    missing: () => say("Quý khách vui lòng tải ảnh định danh mặt sau", "Please add a photo of your document's back"),
  },
  {
    button: "guiTKCoKyHanPage_upload3",
    type: "SIGNATURE_1",
    file: "_signed_1.png",
    stored: "sign1",
    encoded: "encodedSign1",
    chosen: "choosesign_1",
    missing: () => say("Quý khách vui lòng tải ảnh chữ kí", "Please add a photo of your signature"),
  },
  {
    button: "guiTKCoKyHanPage_upload4",
    type: "SIGNATURE_2",
    file: "_signed_2.png",
    stored: "sign2",
    encoded: "encodedSign2",
    chosen: "choosesign_2",
  },
];

const NO_PHOTO = "images/baohiem/Icon-chup-anh.svg";

/** Shows what the bank has, and takes new photos. Gives those by their frames: what is sent is what the customer sees. */
export function bindPhotos(visit: Visit, customer: Identity): Map<Frame, string> {
  const taken = new Map<Frame, string>();
  const isPerson = customer.custTypeId === "1";
  for (const frame of FRAMES) {
    const stored = customer[frame.stored] ?? "";
    for (const button of find(`#${frame.button}`)) {
      for (const image of button.querySelectorAll("img")) image.src = stored && isPicture(stored) ? stored : NO_PHOTO;
      // A company's signatures hold until it changes them at the bank
      button.toggleAttribute("disabled", !isPerson && frame.stored.startsWith("sign") && stored !== "");
    }
    const keep = (photo: string | undefined) => {
      if (!photo) return;
      taken.set(frame, photo);
      showPhoto(`#${frame.button}`, photo);
    };
    bindClick(`#${frame.button}`, () => {
      const keepHere = visit.here(keep);
      takePhoto(frame, (reply) => void readPhoto(reply).then(keepHere, sayUnreadable));
    });
  }
  return taken;
}

/** Some shells give the photo itself, others the file that it is in. */
const readPhoto = async (reply: unknown) => readPhotos(reply)[0] ?? readPhotoFile(reply);

const sayUnreadable = () =>
  popUp(say("Không đọc được ảnh. Quý khách vui lòng thử lại", "This photo can't be read. Please try again"));

/** Native's camera or album. The two shells ask for a photo in their own ways. */
function takePhoto({ type, file }: Frame, done: (reply: unknown) => void): void {
  if (isAndroid()) {
    const asked = { type, customerNo: user().id };
    callNative("Platform", "openPage", ["com.pennivo.plugins.TakePhotoPlugin", asked], done);
  } else if (isIOS()) {
    const asked = { fileName: `${user().id}${file}`, imageType: "jpg", crop: false, maxWidth: "500" };
    callNative("CameraPlugin", "chooseTypePicker", [asked], done);
  } else {
    popUp(
      say(
        "Tính năng upload ảnh chỉ hỗ trợ các thiết bị chạy hệ điều hành Android hoặc IOS",
        "Photos can only be added on Android phones and iPhones",
      ),
    );
  }
}

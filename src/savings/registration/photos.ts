import type { Visit } from "../../backend/visit.ts";
import { isPictureAddress } from "../../core/markup.ts";
import { isAndroid, isIOS } from "../../native/device.ts";
import { readPhotoFile, readPhotos } from "../../native/photos.ts";
import { callNative } from "../../platform/host.ts";
import { find } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPhoto } from "../../screen/photos.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import type { Identity } from "../../session/user.ts";
import { user } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";

/** One of the four places for a photo on the registration form. */
interface PhotoFrame {
  button: string;
  /** The photo's name on Android. */
  type: string;
  /** The end of the photo's file name on iPhones. */
  file: string;
  /** The field with the photo that the bank has. */
  stored: "uniqueImageFront" | "uniqueImageBack" | "sign1" | "sign2";
  /** The field for a new photo. */
  encoded: string;
  /** The field that is true for a new photo. */
  chosen: string;
  /** Returns the message for a missing photo. Undefined if the photo is optional. */
  missing?: () => string;
}

export const PHOTO_FRAMES: PhotoFrame[] = [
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

/** Shows the bank's photos of the customer's document and signatures. Photos that the customer adds go into the returned map as Base64. */
export function bindPhotoFrames(visit: Visit, customer: Identity): Map<PhotoFrame, string> {
  const taken = new Map<PhotoFrame, string>();
  const isPerson = customer.custTypeId === "1";
  for (const frame of PHOTO_FRAMES) {
    const stored = customer[frame.stored] ?? "";
    for (const button of find(`#${frame.button}`)) {
      for (const image of button.querySelectorAll("img")) image.src = stored && isPictureAddress(stored) ? stored : NO_PHOTO;
      // A company can change its signatures only at the bank
      button.toggleAttribute("disabled", !isPerson && frame.stored.startsWith("sign") && stored !== "");
    }
    const addPhoto = (photo: string | undefined) => {
      if (!photo) return;
      taken.set(frame, photo);
      showPhoto(`#${frame.button}`, photo);
    };
    bindClick(`#${frame.button}`, () => {
      const addPhotoIfHere = visit.unlessLeft(addPhoto);
      takePhoto(frame, (answer) => void readPhoto(answer).then(addPhotoIfHere, showUnreadable));
    });
  }
  return taken;
}

/** Returns the photo from native's answer, which holds either the photo or the file that it is in. */
const readPhoto = async (answer: unknown) => readPhotos(answer)[0] ?? readPhotoFile(answer);

const showUnreadable = () =>
  popUp(say("Không đọc được ảnh. Quý khách vui lòng thử lại", "This photo can't be read. Please try again"));

/** Opens native's camera or album. Android and iPhones have different plugins for it. */
function takePhoto({ type, file }: PhotoFrame, done: (answer: unknown) => void): void {
  if (isAndroid()) {
    const options = { type, customerNo: user().id };
    callNative("Platform", "openPage", ["com.pennivo.plugins.TakePhotoPlugin", options], done);
  } else if (isIOS()) {
    const options = { fileName: `${user().id}${file}`, imageType: "jpg", crop: false, maxWidth: "500" };
    callNative("CameraPlugin", "chooseTypePicker", [options], done);
  } else {
    popUp(
      say(
        "Tính năng upload ảnh chỉ hỗ trợ các thiết bị chạy hệ điều hành Android hoặc IOS",
        "Photos can only be added on Android phones and iPhones",
      ),
    );
  }
}

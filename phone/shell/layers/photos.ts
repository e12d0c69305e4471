import type { PhotoFile } from "../../../src/native/actions.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

/** Makes native's actions that open the photo picker. They return the photos as data addresses or as their Base64 texts. */
export const makePhotoActions = (phone: Phone) =>
  ({
    TakePhotoPlugin: {
      choosePhoto: async ([{ retType, isMultiple, maxSelection }]) => {
        const picked = await openPhotoPicker(phone, isMultiple === "Y" ? maxSelection : 1);
        return retType === "BASE64" ? picked?.map(readBase64) : picked;
      },
      takePhotoPickerWithCommand: async () => (await openPhotoPicker(phone, 1))?.map(readBase64),
      takePhotoPicker: async () => {
        const file = await pickPhotoFile(phone);
        return { ...file, data: readBase64(file.uri) };
      },
    },
    CameraPlugin: { chooseTypePicker: () => pickPhotoFile(phone) },
  }) satisfies ShellPart;

const WIDTH = 640;
const HEIGHT = 400;

const PICTURES: [name: string, colour: string][] = [
  ["CCCD (mặt trước)", "#5b8bb5"],
  ["CCCD (mặt sau)", "#7aa48a"],
  ["Chữ ký", "#a9a08f"],
  ["Thẻ lên máy bay", "#b5795b"],
  ["Hóa đơn", "#8f7aa4"],
  ["Ảnh màn hình", "#57707f"],
];

/** Opens the photo picker and returns the chosen photo, whose `uri` is a data address. Never returns if the customer leaves. */
export async function pickPhotoFile(phone: Phone): Promise<PhotoFile> {
  const [uri] = (await openPhotoPicker(phone, 1)) ?? [];
  return uri ? { uri, width: WIDTH, height: HEIGHT } : unanswered;
}

function openPhotoPicker(phone: Phone, maxCount: number): Promise<string[] | undefined> {
  const name = phone.say("Chọn ảnh", "Choose pictures");
  return openLayer<string[]>(phone, { kind: "screen", name }, (close) => {
    const chosen = new Set<string>();
    const done = el("button", { class: "main", disabled: true, onclick: () => close([...chosen]) }, phone.say("Xong", "Done"));
    const toggle = (button: HTMLButtonElement, picture: string) => {
      if (maxCount === 1) return close([picture]);
      if (!chosen.delete(picture) && chosen.size < maxCount) chosen.add(picture);
      button.ariaPressed = String(chosen.has(picture));
      done.disabled = chosen.size === 0;
    };
    const tiles = PICTURES.map(([label, colour]) => {
      const picture = drawPhoto(label, colour);
      const button = el(
        "button",
        { "aria-label": label, onclick: () => toggle(button, picture) },
        el("img", { src: picture, alt: "" }),
      );
      return button;
    });
    return [
      makeTitleBar(phone, name, close),
      el("div", { class: "photos" }, ...tiles),
      ...(maxCount > 1 ? [el("footer", {}, done)] : []),
    ];
  }).closed;
}

function drawPhoto(label: string, colour: string): string {
  const canvas = el("canvas", { width: WIDTH, height: HEIGHT });
  const brush = canvas.getContext("2d");
  if (brush) {
    brush.fillStyle = colour;
    brush.fillRect(0, 0, WIDTH, HEIGHT);
    brush.fillStyle = "#fff";
    brush.font = "600 44px system-ui, sans-serif";
    brush.textAlign = "center";
    brush.fillText(label, WIDTH / 2, HEIGHT / 2 + 16);
  }
  return canvas.toDataURL("image/jpeg", 0.8);
}

/** Returns the Base64 text in a data address. */
const readBase64 = (address: string) => address.slice(address.indexOf(",") + 1);

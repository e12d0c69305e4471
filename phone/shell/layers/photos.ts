import type { PhotoFile } from "../../../src/native/actions.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Part, unanswered } from "../plugin.ts";
import { openLayer, titled } from "./layers.ts";

/** Pictures leave the picker as files (here: data addresses) or as their bare Base64 text. */
export const photos = (phone: Phone) =>
  ({
    TakePhotoPlugin: {
      choosePhoto: async ([{ retType, isMultiple, maxSelection }]) => {
        const picked = await pickPhotos(phone, isMultiple === "Y" ? maxSelection : 1);
        return retType === "BASE64" ? picked?.map(bare) : picked;
      },
      takePhotoPickerWithCommand: async () => (await pickPhotos(phone, 1))?.map(bare),
      takePhotoPicker: async () => {
        const file = await pickPhotoFile(phone);
        return { ...file, data: bare(file.uri) };
      },
    },
    CameraPlugin: { chooseTypePicker: () => pickPhotoFile(phone) },
  }) satisfies Part;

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

export async function pickPhotoFile(phone: Phone): Promise<PhotoFile> {
  const [uri] = (await pickPhotos(phone, 1)) ?? [];
  return uri ? { uri, width: WIDTH, height: HEIGHT } : unanswered;
}

function pickPhotos(phone: Phone, most: number): Promise<string[] | undefined> {
  const name = phone.say("Chọn ảnh", "Choose pictures");
  return openLayer<string[]>(phone, { kind: "screen", name }, (close) => {
    const chosen = new Set<string>();
    const done = el("button", { class: "main", disabled: true, onclick: () => close([...chosen]) }, phone.say("Xong", "Done"));
    const toggle = (button: HTMLButtonElement, picture: string) => {
      if (most === 1) return close([picture]);
      if (!chosen.delete(picture) && chosen.size < most) chosen.add(picture);
      button.ariaPressed = String(chosen.has(picture));
      done.disabled = chosen.size === 0;
    };
    const tiles = PICTURES.map(([label, colour]) => {
      const picture = draw(label, colour);
      const button = el(
        "button",
        { "aria-label": label, onclick: () => toggle(button, picture) },
        el("img", { src: picture, alt: "" }),
      );
      return button;
    });
    return [titled(phone, name, close), el("div", { class: "photos" }, ...tiles), ...(most > 1 ? [el("footer", {}, done)] : [])];
  }).closed;
}

function draw(label: string, colour: string): string {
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

const bare = (address: string) => address.slice(address.indexOf(",") + 1);

import { joinHtml, safe, setHtml } from "../core/markup.ts";
import { format } from "../core/values.ts";
import { photoUrl } from "../native/photos.ts";
import { oncePerElement } from "../platform/widgets/oncePerElement.ts";
import { say } from "../texts/texts.ts";
import { find, type SelectorOrElement } from "./elements.ts";
import { bindClick } from "./taps/taps.ts";

/** Makes a list (class `list-img`) show photos (Base64), each with a button to remove it. Returns functions to read and change them. */
export const photoList = oncePerElement((list: HTMLElement) => {
  let photos: string[] = [];

  function set(newPhotos: string[]): void {
    photos = newPhotos;
    const remove = say("Xóa ảnh {0}", "Remove photo {0}");
    const rows = photos.map(
      (photo, i) =>
        safe`<li><img src="${photoUrl(photo)}" alt=""><button type="button" class="i i-clear" aria-label="${format(remove, i + 1)}"></button></li>`,
    );
    setHtml(list, joinHtml(...rows));
    list.hidden = photos.length === 0;
    const buttons = find(list.querySelectorAll("button"));
    bindClick(buttons, (button) => set(photos.filter((_, i) => i !== buttons.indexOf(button))));
  }

  return {
    get: (): readonly string[] => photos,
    /** Replaces all photos. */
    set,
    add: (more: string[]): void => set([...photos, ...more]),
  };
});

/** Shows a photo (Base64) in the `img` inside an element, in place of an earlier one. */
export function showPhoto(element: SelectorOrElement, photo: string): void {
  for (const el of find(element)) for (const image of el.querySelectorAll("img")) image.src = photoUrl(photo);
}

/** How many photos the bank takes, and how large they may be. A missing value means no limit. */
export interface PhotoLimits {
  number?: string;
  /** For all photos together. A kilobyte has 1000 bytes. */
  kilobytes?: string;
}

/** Returns a message for the customer if the photos (Base64) are too many or too large together. Returns undefined if they are fine. */
export function photoProblem(photos: readonly string[], { number, kilobytes }: PhotoLimits): string | undefined {
  const size = (photos.join("").length * 0.75 - 2) / 1000;
  if (number && photos.length > Number(number)) {
    return format(say("Quý khách chỉ được tối đa {0} ảnh", "You can add {0} photos at most"), number);
  }
  if (kilobytes && size > Number(kilobytes)) {
    const text = say(
      "Dung lượng ảnh vượt quá dung lượng quy định ({0} KB)",
      "The photos are larger than they may be ({0} KB in all)",
    );
    return format(text, kilobytes);
  }
}

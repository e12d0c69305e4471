import { join, safe, setHtml } from "../core/markup.ts";
import { format } from "../core/values.ts";
import { photoUrl } from "../native/photos.ts";
import { oncePerElement } from "../platform/widgets/oncePerElement.ts";
import { say } from "../texts/texts.ts";
import { find, type Ref } from "./elements.ts";
import { bindClick } from "./taps/taps.ts";

/** Turns a list (class `list-img`) into one of photos that the customer adds and can remove again. */
export const photoList = oncePerElement((list: HTMLElement) => {
  let photos: string[] = [];

  function set(next: string[]): void {
    photos = next;
    const remove = say("Xóa ảnh {0}", "Remove photo {0}");
    const rows = photos.map(
      (photo, i) =>
        safe`<li><img src="${photoUrl(photo)}" alt=""><button type="button" class="i i-clear" aria-label="${format(remove, i + 1)}"></button></li>`,
    );
    setHtml(list, join(...rows));
    list.hidden = photos.length === 0;
    const buttons = find(list.querySelectorAll("button"));
    bindClick(buttons, (button) => set(photos.filter((_, i) => i !== buttons.indexOf(button))));
  }

  return {
    /** Returns the photos in the order in which they were added. */
    get: (): readonly string[] => photos,
    /** Replaces all photos. A screen empties the list each time it opens. */
    set,
    add: (more: string[]): void => set([...photos, ...more]),
  };
});

/** Shows a photo in an element with the class `photo`, in place of the one before. */
export function showPhoto(place: Ref, photo: string): void {
  for (const el of find(place)) for (const image of el.querySelectorAll("img")) image.src = photoUrl(photo);
}

/** How many photos the bank takes, and how large they may be. Without a number there is no limit. */
export interface PhotoLimits {
  number?: string;
  /** For all photos together, at 1000 bytes each. */
  kilobytes?: string;
}

/** Returns the text for the customer if there are too many photos or they are too large, else undefined. */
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

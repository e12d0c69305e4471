import { bankTextToHtml, isPictureAddress, type SafeHtml, safe } from "../core/markup.ts";
import { isObject, isString } from "../core/values.ts";
import type { PlaceOfPicture } from "../native/actions.ts";
import { isPhone } from "../native/device.ts";
import { askWithTimeLimit } from "../native/timeLimit.ts";
import { find, type SelectorOrElement } from "../screen/elements.ts";

/** Milliseconds that native has to download a picture. After that the page loads it by itself. */
const DOWNLOAD_MS = 15_000;
const NEARLY_IN_VIEW = "300px";

/** Returns the markup for a picture, which shows `name` until `loadPicturesInView` loads it. Native knows the picture by `id`. */
export const makePictureHtml = (id: string, address = "", name = ""): SafeHtml =>
  safe`<span class="picture"><span>${bankTextToHtml(name)}</span>${isPictureAddress(address) && safe`<img id="${id}" data-online-src="${address}" alt="">`}</span>`;

/**
 * Loads pictures from `makePictureHtml` in an element as they near the screen.
 * Only a slide show needs `placeOf`: native, which downloads the pictures, has to know where each of them stands in it.
 */
export function loadPicturesInView(within: SelectorOrElement, placeOf?: (pictureId: string) => PlaceOfPicture): void {
  const watcher = new IntersectionObserver(
    (entries) => {
      for (const { isIntersecting, target } of entries) {
        if (!isIntersecting) continue;
        watcher.unobserve(target);
        for (const image of target.querySelectorAll("img")) fetchPicture(image, placeOf?.(image.id));
      }
    },
    { rootMargin: NEARLY_IN_VIEW },
  );
  for (const el of find(within)) for (const place of el.querySelectorAll(".picture")) watcher.observe(place);
}

/** Loads a picture. On a phone, native downloads it into a file. */
function fetchPicture(image: HTMLImageElement, place?: PlaceOfPicture): void {
  const imageUrl = image.dataset.onlineSrc ?? "";
  const show = (answer?: unknown) => {
    const { downloadedPath } = isObject(answer) ? answer : {};
    image.src = isString(downloadedPath) && isPictureAddress(downloadedPath) ? downloadedPath : imageUrl;
  };
  if (isPhone())
    askWithTimeLimit("DownloadPlugin", "downloadImage", [{ id: image.id, imageUrl, ...place }], undefined, show, DOWNLOAD_MS);
  else show();
}

import { bankTextToHtml, isPicture, type Safe, safe } from "../core/markup.ts";
import { isObject, isString } from "../core/values.ts";
import type { PlaceOfPicture } from "../native/actions.ts";
import { isPhone } from "../native/device.ts";
import { askWithTimeLimit } from "../native/timeLimit.ts";
import { find, type Ref } from "../screen/elements.ts";

/** Milliseconds that native has to download a picture. After that the page loads it by itself. */
const DOWNLOAD_MS = 15_000;
/** Pictures are fetched when they are this close to the screen. */
const NEARLY_IN_VIEW = "300px";

/** Returns the place for a picture, which shows the name until `loadPictures` fetches it. `id` is native's name for it. */
export const picture = (id: string, address = "", name = ""): Safe =>
  safe`<span class="picture"><span>${bankTextToHtml(name)}</span>${isPicture(address) && safe`<img id="${id}" data-online-src="${address}" alt="">`}</span>`;

/** Fetches the pictures inside an element as they scroll into view. `placeOf` returns a picture's position for native. */
export function loadPictures(within: Ref, placeOf?: (id: string) => PlaceOfPicture): void {
  const watcher = new IntersectionObserver(
    (places) => {
      for (const { isIntersecting, target } of places) {
        if (!isIntersecting) continue;
        watcher.unobserve(target);
        for (const image of target.querySelectorAll("img")) fetchPicture(image, placeOf?.(image.id));
      }
    },
    { rootMargin: NEARLY_IN_VIEW },
  );
  for (const el of find(within)) for (const place of el.querySelectorAll(".picture")) watcher.observe(place);
}

/** Fetches one picture. On a phone native downloads it into a file. */
function fetchPicture(image: HTMLImageElement, place?: PlaceOfPicture): void {
  const imageUrl = image.dataset.onlineSrc ?? "";
  const show = (answer?: unknown) => {
    const { downloadedPath } = isObject(answer) ? answer : {};
    image.src = isString(downloadedPath) && isPicture(downloadedPath) ? downloadedPath : imageUrl;
  };
  if (isPhone())
    askWithTimeLimit("DownloadPlugin", "downloadImage", [{ id: image.id, imageUrl, ...place }], undefined, show, DOWNLOAD_MS);
  else show();
}

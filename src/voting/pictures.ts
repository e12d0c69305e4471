import { isPicture, type Safe, safe, worded } from "../core/markup.ts";
import { isObject, isString } from "../core/values.ts";
import type { PlaceOfPicture } from "../native/actions.ts";
import { isPhone } from "../native/device.ts";
import { askInTime } from "../native/inTime.ts";
import { find, type Ref } from "../screen/elements.ts";

/** How long native may take to fetch one. After that the page tries by itself. */
const PATIENCE = 15_000;
/** A picture is fetched when it is about to scroll into view. */
const NEARLY_IN_VIEW = "300px";

/** The place of a picture, which keeps its size and shows the name until the picture has come. `id` is what native calls it. */
export const picture = (id: string, address = "", name = ""): Safe =>
  safe`<span class="picture"><span>${worded(name)}</span>${isPicture(address) && safe`<img id="${id}" data-online-src="${address}" alt="">`}</span>`;

/** Fetches the pictures inside, each when the customer comes to see it. `placeOf` says where one stands among several. */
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

/** On a phone native keeps the pictures in files. */
function fetchPicture(image: HTMLImageElement, place?: PlaceOfPicture): void {
  const imageUrl = image.dataset.onlineSrc ?? "";
  const show = (answer?: unknown) => {
    const { downloadedPath } = isObject(answer) ? answer : {};
    image.src = isString(downloadedPath) && isPicture(downloadedPath) ? downloadedPath : imageUrl;
  };
  if (isPhone()) askInTime("DownloadPlugin", "downloadImage", [{ id: image.id, imageUrl, ...place }], undefined, show, PATIENCE);
  else show();
}

import { isPicture, type Safe, safe, setHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { PhotoViewer } from "../../native/device.ts";
import { browserView } from "../../native/screens.ts";
import { type Carousel, makeCarousel } from "../../platform/widgets/carousel.ts";
import { find, findIn, isShown, showIf } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { isSecure } from "../../screen/taps/links.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { Candidate } from "../functions.ts";
import { loadPictures, picture } from "../pictures.ts";

/** The slides move on by themselves. */
const EVERY = 6000;

/** What native calls them by, before the candidate's code and their place. */
const PICTURE = "imgCandidateDetail_";

const WAYS = [
  ["previous", -1],
  ["next", 1],
] as const;

interface Slide {
  still: string;
  video?: string;
}

let carousel: Carousel | undefined;
let clock: number | undefined;

/** Shows the videos of a candidate, or else their pictures, side by side. Each opens over the whole screen. */
export function showMedia(page: string, candidate: Candidate): void {
  const [box] = find(`${page}_image`);
  if (!box) return;
  const { candidateCode } = candidate;
  const slides = slidesOf(candidate);
  clearInterval(clock);
  carousel?.destroy();
  setHtml(box, safe`${slides.map((slide, i) => draw(slide, `${PICTURE}${candidateCode}_${i}`, i + 1))}`);
  showIf(`${page}_media`, slides.length > 0);
  for (const [way, by] of WAYS) {
    showIf(`${page}_${way}`, slides.length > 1);
    bindClick(`#${page}_${way}`, () => carousel?.step(by));
  }
  const buttons = findIn(box, "button");
  bindClick(buttons, (button) => open(slides[buttons.indexOf(button)], findIn(button, "img")[0]));
  carousel = makeCarousel(box, { bullets: true });
  loadPictures(box, (id) => ({
    zoomId: id.replace(PICTURE, "imgCandidateDetailZoomLink_"),
    position: Number(id.split("_").at(-1)),
  }));
  if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
  clock = window.setInterval(() => isShown(box) && carousel?.step(1), EVERY);
}

/** The page is shown once more. */
export const beginWithFirst = (): void => carousel?.go(0);

function slidesOf({ videos, images }: Candidate): Slide[] {
  const filmed = toArrayObject(videos).map(({ attributeValue = "" }) => {
    const [still = "", video = ""] = attributeValue.split("|");
    return { still, video };
  });
  return filmed.length > 0 ? filmed : toArrayObject(images).map(({ attributeValue = "" }) => ({ still: attributeValue }));
}

function draw({ still, video }: Slide, id: string, place: number): Safe {
  const label = video === undefined ? say("Phóng to ảnh", "Enlarge picture") : say("Phát video", "Play video");
  return safe`<button type="button" class="shot" aria-label="${label} ${place}">${picture(id, still)}<span class="i tile ${video === undefined ? "i-zoom" : "i-play"}"></span></button>`;
}

/** A picture is enlarged as it is shown: native may have it in a file. */
function open(slide?: Slide, shown?: HTMLElement): void {
  const { still = "", video } = slide ?? {};
  if (video === undefined ? !isPicture(still) : !isSecure(video)) {
    popUp(say("Không tìm thấy đường dẫn hình ảnh", "This picture wasn't found"));
  } else if (video === undefined) PhotoViewer.show(shown?.getAttribute("src") || still);
  else browserView({ url: video });
}

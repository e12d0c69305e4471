import { isPictureAddress, type SafeHtml, safe, setHtml } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { PhotoViewer } from "../../native/device.ts";
import { openInAppBrowser } from "../../native/screens.ts";
import { type Carousel, makeCarousel } from "../../platform/widgets/carousel.ts";
import { find, findIn, isShown, showIf } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { isHttps } from "../../screen/taps/links.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { Candidate } from "../functions.ts";
import { loadPicturesInView, makePictureHtml } from "../pictures.ts";

const SLIDE_MS = 6000;

/** How native's names for the pictures begin. The candidate's code and the index follow. */
const PICTURE_ID = "imgCandidateDetail_";

const ARROWS = [
  ["previous", -1],
  ["next", 1],
] as const;

interface Slide {
  still: string;
  video?: string;
}

let carousel: Carousel | undefined;
let timer: number | undefined;

/** Shows a candidate's videos, or if there are none, the pictures, as slides in `#<pageId>_image`. A tap opens one full-screen. */
export function showSlides(pageId: string, candidate: Candidate): void {
  const [box] = find(`${pageId}_image`);
  if (!box) return;
  const { candidateCode } = candidate;
  const slides = slidesOf(candidate);
  clearInterval(timer);
  carousel?.destroy();
  setHtml(box, safe`${slides.map((slide, i) => makeSlideHtml(slide, `${PICTURE_ID}${candidateCode}_${i}`, i + 1))}`);
  showIf(`${pageId}_media`, slides.length > 0);
  for (const [arrow, by] of ARROWS) {
    showIf(`${pageId}_${arrow}`, slides.length > 1);
    bindClick(`#${pageId}_${arrow}`, () => carousel?.step(by));
  }
  const buttons = findIn(box, "button");
  bindClick(buttons, (button) => openSlide(slides[buttons.indexOf(button)], findIn(button, "img")[0]));
  carousel = makeCarousel(box, { bullets: true });
  loadPicturesInView(box, (id) => ({
    zoomId: id.replace(PICTURE_ID, "imgCandidateDetailZoomLink_"),
    position: Number(id.split("_").at(-1)),
  }));
  if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
  timer = window.setInterval(() => isShown(box) && carousel?.step(1), SLIDE_MS);
}

/** Shows the first slide again, for a candidate's page that is opened anew. */
export const showFirstSlide = (): void => carousel?.go(0);

function slidesOf({ videos, images }: Candidate): Slide[] {
  const filmed = toArray(videos).map(({ attributeValue = "" }) => {
    const [still = "", video = ""] = attributeValue.split("|");
    return { still, video };
  });
  return filmed.length > 0 ? filmed : toArray(images).map(({ attributeValue = "" }) => ({ still: attributeValue }));
}

function makeSlideHtml({ still, video }: Slide, id: string, place: number): SafeHtml {
  const label = video === undefined ? say("Phóng to ảnh", "Enlarge picture") : say("Phát video", "Play video");
  return safe`<button type="button" class="shot" aria-label="${label} ${place}">${makePictureHtml(id, still)}<span class="i tile ${video === undefined ? "i-zoom" : "i-play"}"></span></button>`;
}

/** Opens a picture or a video over the whole screen. `shown` is the picture on the page, which native may have in a file. */
function openSlide(slide?: Slide, shown?: HTMLElement): void {
  const { still = "", video } = slide ?? {};
  if (video === undefined ? !isPictureAddress(still) : !isHttps(video)) {
    popUp(say("Không tìm thấy đường dẫn hình ảnh", "This picture wasn't found"));
  } else if (video === undefined) PhotoViewer.show(shown?.getAttribute("src") || still);
  else openInAppBrowser({ url: video });
}

import { onSwipe } from "../gestures.ts";

export interface CarouselOptions {
  /** A swipe beyond the last slide leads to the first, and the other way round. */
  loop?: boolean;
  /** Shows a row of buttons below the slides, one for each. */
  bullets?: boolean;
  /** Runs when another slide has come to the centre. */
  onChange?(index: number): void;
}

export interface Carousel {
  /** Returns the slide in the centre, or the one that is moving there. */
  index(): number;
  /** Jumps to a slide. */
  go(index: number): void;
  /** Slides forward by so many slides, or back if negative. Does nothing beyond the ends. */
  step(by: number): void;
  /** Empties the box, so that it can get other slides. */
  destroy(): void;
}

const running = new WeakMap<HTMLElement, Carousel>();

/** Turns the children of a box into slides to swipe through. If the box has a carousel already, returns that and ignores the options. */
export function makeCarousel(box: HTMLElement, options: CarouselOptions = {}): Carousel {
  const carousel = running.get(box) ?? build(box, options);
  running.set(box, carousel);
  return carousel;
}

function build(box: HTMLElement, { loop, bullets, onChange }: CarouselOptions): Carousel {
  const slides = [...box.children];
  const last = slides.length - 1;
  const strip = block("carousel-slides", slides);
  const dots = bullets && last > 0 ? slides.map((_, index) => dot(`${index + 1} / ${last + 1}`, () => move(index))) : [];
  strip.tabIndex = 0;
  box.replaceChildren(strip);
  if (dots.length) box.append(block("carousel-bullets", dots));

  let centred = 0;
  let target: number | undefined;
  markCentred(0);
  // The edge of the next slide is visible: a tap on it brings it to the centre
  for (const [index, slide] of slides.entries()) slide.addEventListener("click", () => index !== centred && move(index));
  for (const taken of ["pointerdown", "wheel", "keydown"]) strip.addEventListener(taken, forgetTarget, { passive: true });
  strip.addEventListener("scroll", () => {
    const nearest = nearestToCentre(strip, slides);
    if (nearest === target) forgetTarget();
    if (nearest === centred) return;
    markCentred(nearest);
    onChange?.(nearest);
  });

  if (loop) {
    let from = 0;
    strip.addEventListener("pointerdown", () => {
      from = centred;
    });
    onSwipe(strip, "left", () => from === last && move(0));
    onSwipe(strip, "right", () => from === 0 && move(last));
  }

  return {
    index: () => target ?? nearestToCentre(strip, slides),
    go: (index) => move(index, "instant"),
    step: (by) => move((target ?? centred) + by),
    destroy() {
      running.delete(box);
      box.replaceChildren();
    },
  };

  /** Runs when the strip has arrived, or the customer moves it by hand. */
  function forgetTarget(): void {
    target = undefined;
  }

  function markCentred(index: number): void {
    centred = index;
    slides.forEach((slide, i) => {
      slide.classList.toggle("centred", i === index);
      dots[i]?.setAttribute("aria-current", String(i === index));
    });
  }

  /** Moves a slide to the centre. The style sheet decides whether it glides, unless `behavior` says so. */
  function move(index: number, behavior?: ScrollBehavior): void {
    const slide = slides[index];
    if (!slide) return;
    target = index;
    strip.scrollBy({ left: middle(slide) - middle(strip), behavior });
  }
}

function nearestToCentre(strip: Element, slides: Element[]): number {
  const away = slides.map((slide) => Math.abs(middle(slide) - middle(strip)));
  return away.indexOf(Math.min(...away));
}

function middle(el: Element): number {
  const { left, width } = el.getBoundingClientRect();
  return left + width / 2;
}

function dot(label: string, tapped: () => void): HTMLElement {
  const button = document.createElement("button");
  button.type = "button";
  button.setAttribute("aria-label", label);
  button.addEventListener("click", tapped);
  return button;
}

function block(className: string, content: Element[]): HTMLElement {
  const made = document.createElement("div");
  made.className = className;
  made.append(...content);
  return made;
}

import { onSwipe } from "../gestures.ts";

export interface CarouselOptions {
  /** A swipe beyond the last slide leads to the first, and back. */
  loop?: boolean;
  /** A row of buttons below the slides, one a slide. */
  bullets?: boolean;
  /** Called with the slide that has come to the centre. */
  onChange?(index: number): void;
}

export interface Carousel {
  /** The slide in the centre, or the one that is on its way there after a tap. */
  index(): number;
  go(index: number): void;
  /** Glides on by so many slides, if there are as many. */
  step(by: number): void;
  /** Leaves the box empty, ready for other slides. */
  destroy(): void;
}

const running = new WeakMap<HTMLElement, Carousel>();

/**
 * Makes the children of the box its slides. They move into an element of class `carousel-slides`, which the style sheet
 * turns into a strip that snaps, and which moves as any strip does: by finger, wheel and keys. The slide in the centre has
 * the class `centred`.
 */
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
  let aim: number | undefined;
  centre(0);
  // The next slide looks in from the side: a tap brings it to the centre
  for (const [index, slide] of slides.entries()) slide.addEventListener("click", () => index !== centred && move(index));
  for (const taken of ["pointerdown", "wheel", "keydown"]) strip.addEventListener(taken, letGo, { passive: true });
  strip.addEventListener("scroll", () => {
    const nearest = nearestToCentre(strip, slides);
    if (nearest === aim) letGo();
    if (nearest === centred) return;
    centre(nearest);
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
    index: () => aim ?? nearestToCentre(strip, slides),
    go: (index) => move(index, "instant"),
    step: (by) => move((aim ?? centred) + by),
    destroy() {
      running.delete(box);
      box.replaceChildren();
    },
  };

  /** The customer moves the strip by hand, or it has arrived. */
  function letGo(): void {
    aim = undefined;
  }

  function centre(index: number): void {
    centred = index;
    slides.forEach((slide, i) => {
      slide.classList.toggle("centred", i === index);
      dots[i]?.setAttribute("aria-current", String(i === index));
    });
  }

  /** Whether the strip glides is up to the style sheet, unless it is told to jump. */
  function move(index: number, behavior?: ScrollBehavior): void {
    const slide = slides[index];
    if (!slide) return;
    aim = index;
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

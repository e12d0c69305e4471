type Direction = "left" | "right" | "up" | "down";
type Handler = (event: Event) => void;

/** How far a finger travels, in px, and how long it may take, in ms, for its way to be a swipe. */
const FAR = 30;
const LONG = 1000;

const bound = new WeakMap<Element, Map<Direction, Handler>>();

/** Handles a swipe over the element. A later handler replaces the earlier one of the same direction. */
export function onSwipe(el: Element, direction: Direction, f: Handler): void {
  const handlers = bound.get(el) ?? follow(el);
  handlers.set(direction, f);
}

function follow(el: Element): Map<Direction, Handler> {
  const handlers = new Map<Direction, Handler>();
  bound.set(el, handlers);
  let from = { x: 0, y: 0, at: 0 };

  const begin = ({ clientX: x, clientY: y }: Touch | MouseEvent, at: number) => {
    from = { x, y, at };
  };
  const end = ({ clientX, clientY }: Touch | MouseEvent, event: Event): boolean => {
    const direction = event.timeStamp - from.at <= LONG ? directionOf(clientX - from.x, clientY - from.y) : undefined;
    const handler = direction && handlers.get(direction);
    handler?.(event);
    return Boolean(handler);
  };

  on("touchstart", (event) => event.changedTouches[0] && begin(event.changedTouches[0], event.timeStamp));
  on("touchend", (event) => event.changedTouches[0] && end(event.changedTouches[0], event));
  // A mouse does the same in a browser, where its way would otherwise drag a link or end in a click
  on("dragstart", (event) => event.preventDefault());
  on("mousedown", (event) => begin(event, event.timeStamp));
  on("mouseup", (event) => {
    if (!end(event, event)) return;
    const swallow = (click: Event) => {
      click.stopImmediatePropagation();
      click.preventDefault();
    };
    el.addEventListener("click", swallow, { capture: true });
    setTimeout(() => el.removeEventListener("click", swallow, { capture: true }));
  });
  return handlers;

  function on<K extends keyof HTMLElementEventMap>(name: K, f: (event: HTMLElementEventMap[K]) => void): void {
    el.addEventListener(name, f as EventListener, { passive: name.startsWith("touch") });
  }
}

function directionOf(x: number, y: number): Direction | undefined {
  if (Math.max(Math.abs(x), Math.abs(y)) < FAR) return undefined;
  // Closer to a diagonal than to an axis: rather a scroll than a swipe
  if (Math.abs(x) > 2 * Math.abs(y)) return x < 0 ? "left" : "right";
  if (Math.abs(y) > 2 * Math.abs(x)) return y < 0 ? "up" : "down";
}

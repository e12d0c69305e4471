type Direction = "left" | "right" | "up" | "down";
type Handler = (event: Event) => void;

// A swipe has at least this length, in px, and takes at most this time, in ms
const MIN_DISTANCE = 30;
const MAX_TIME = 1000;

const swipeHandlers = new WeakMap<Element, Map<Direction, Handler>>();

/** Runs `f` each time that the customer swipes over the element in this direction. Replaces an earlier `f` for the direction. */
export function onSwipe(el: Element, direction: Direction, f: (event: Event) => void): void {
  const handlers = swipeHandlers.get(el) ?? trackSwipes(el);
  handlers.set(direction, f);
}

function trackSwipes(el: Element): Map<Direction, Handler> {
  const handlers = new Map<Direction, Handler>();
  swipeHandlers.set(el, handlers);
  let from = { x: 0, y: 0, at: 0 };

  const begin = ({ clientX: x, clientY: y }: Touch | MouseEvent, at: number) => {
    from = { x, y, at };
  };
  const end = ({ clientX, clientY }: Touch | MouseEvent, event: Event): boolean => {
    const direction = event.timeStamp - from.at <= MAX_TIME ? directionOf(clientX - from.x, clientY - from.y) : undefined;
    const handler = direction && handlers.get(direction);
    handler?.(event);
    return Boolean(handler);
  };

  on("touchstart", (event) => event.changedTouches[0] && begin(event.changedTouches[0], event.timeStamp));
  on("touchend", (event) => event.changedTouches[0] && end(event.changedTouches[0], event));
  // In a browser a mouse swipes too. Without this it would drag a link or end in a click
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
  if (Math.max(Math.abs(x), Math.abs(y)) < MIN_DISTANCE) return undefined;
  // A rather diagonal movement is no swipe: the customer probably scrolls
  if (Math.abs(x) > 2 * Math.abs(y)) return x < 0 ? "left" : "right";
  if (Math.abs(y) > 2 * Math.abs(x)) return y < 0 ? "up" : "down";
}

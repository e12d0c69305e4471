import { find, hide, isShown, show } from "../elements.ts";
import { navigationScope } from "../place/navigation.ts";
import { ignoreDoubleTap, ignoreEarlyTaps } from "../place/tapGuard.ts";
import { BACKDROPS, CONTROLS } from "../taps/pressable.ts";

interface LayerOptions {
  /** Closes the layer. By default it is hidden. */
  close?: () => void;
  /** Runs when the customer closes the layer by the Escape or the back key. */
  onDismiss?: () => void;
  /** The element that gets the focus. By default the layer's first control. */
  firstFocus?: HTMLElement;
}

interface Layer extends LayerOptions {
  layer: HTMLElement;
  /** The element that had the focus before. */
  focusedBefore: Element | null;
}

/** The layers that are open. The topmost is the last. */
let layers: Layer[] = [];
let blocked: HTMLElement[] = [];

/** Shows an element over the page and blocks all below. Returns a function to close it. The back key and leaving the page close it, too. */
export function openLayer(layer: HTMLElement, options: LayerOptions = {}): () => void {
  const earlier = layers.find((other) => other.layer === layer);
  const opened: Layer = { ...options, layer, focusedBefore: earlier?.focusedBefore ?? document.activeElement };
  layers = [...layers.filter((other) => other !== earlier && other.layer.isConnected), opened];
  show(layer);
  ignoreEarlyTaps(layer);
  blockElementsBelow();
  (options.firstFocus ?? find(layer.querySelectorAll(`${CONTROLS}, [tabindex]`)).find(isShown))?.focus({ preventScroll: true });
  // Adding the same listener again changes nothing
  document.addEventListener("keydown", closeOnEscape);
  const hiding = new MutationObserver(() => {
    if (layers.includes(opened) && !isHidden(layer)) return;
    hiding.disconnect();
    removeLayer(opened);
  });
  for (let el: Element | null = layer; el; el = el.parentElement) hiding.observe(el, { attributeFilter: ["hidden", "class"] });
  navigationScope().whenOver(() => close(opened));
  return () => close(opened);
}

/** Closes the topmost layer, list or sheet over the page, but no native dialog. Returns false if there was nothing to close. */
export function closeTopLayer(): boolean {
  const top = topLayer();
  if (top) {
    close(top);
    top.onDismiss?.();
    return true;
  }
  const closer = find(document.querySelectorAll(CLOSERS)).filter(isShown).at(-1);
  closer?.click();
  return Boolean(closer);
}

/** The elements that close, at a tap, the lists and sheets that aren't opened by `openLayer`. */
const CLOSERS = `${BACKDROPS}, .pp-bottom-page > .pull-area`;

const isHidden = (el: Element) => !el.isConnected || el.closest("[hidden], .hidden") !== null;

/** Returns the topmost layer on screen. A layer on another page stays open there. */
const topLayer = () => layers.filter(({ layer }) => isShown(layer)).at(-1);

function closeOnEscape(event: KeyboardEvent): void {
  if (event.key !== "Escape" || event.defaultPrevented || !topLayer()) return;
  event.preventDefault();
  closeTopLayer();
}

function close(opened: Layer): void {
  if (!layers.includes(opened)) return;
  if (opened.close) opened.close();
  else hide(opened.layer);
  removeLayer(opened);
}

function removeLayer(removed: Layer): void {
  if (!layers.includes(removed)) return;
  layers = layers.filter((layer) => layer !== removed);
  ignoreDoubleTap();
  blockElementsBelow();
  const focused = document.activeElement ?? document.body;
  // The code that has hidden the layer may have moved the focus already
  const isUnmoved = focused.contains(removed.layer) || removed.layer.contains(focused);
  if (isUnmoved && removed.focusedBefore instanceof HTMLElement && isShown(removed.focusedBefore))
    removed.focusedBefore.focus({ preventScroll: true });
}

/** Blocks everything but the topmost layer and its backdrop. */
function blockElementsBelow(): void {
  for (const el of blocked) el.inert = false;
  blocked = [];
  const top = topLayer()?.layer;
  const end = top?.closest('[data-role="page"]') ?? document.body;
  for (let el = top; el && el !== end; el = el.parentElement ?? undefined) {
    const others = find(el.parentElement?.children).filter((other) => other !== el && !other.inert && !other.matches(BACKDROPS));
    for (const other of others) other.inert = true;
    blocked.push(...others);
  }
}

import { find, hide, isShown, show } from "../elements.ts";
import { navigationScope } from "../place/navigation.ts";
import { ignoreDoubleTap, ignoreEarlyTaps } from "../place/tapGuard.ts";
import { BACKDROPS, CONTROLS } from "../taps/pressable.ts";

interface LayerOptions {
  /** Closes the layer, if hiding it isn't enough. */
  close?: () => void;
  /** Runs when the customer closes the layer by the Escape or the back key. */
  left?: () => void;
  /** Gets the focus. By default the layer's first control. */
  first?: HTMLElement;
}

interface Layer extends LayerOptions {
  layer: HTMLElement;
  /** What had the focus before. */
  before: Element | null;
}

/** The topmost is the last. */
let layers: Layer[] = [];
let covered: HTMLElement[] = [];

/**
 * Shows a layer over one or all pages, and blocks everything below it. It closes by the Escape or the back key, by the returned function,
 * when its element is hidden, or when the customer goes elsewhere. The focus then returns to where it was.
 */
export function openLayer(layer: HTMLElement, options: LayerOptions = {}): () => void {
  const open = layers.find((other) => other.layer === layer);
  const opened: Layer = { ...options, layer, before: open?.before ?? document.activeElement };
  layers = [...layers.filter((other) => other !== open && other.layer.isConnected), opened];
  show(layer);
  ignoreEarlyTaps(layer);
  blockElementsBelow();
  (options.first ?? find(layer.querySelectorAll(`${CONTROLS}, [tabindex]`)).find(isShown))?.focus({ preventScroll: true });
  // Adding the same listener again changes nothing
  document.addEventListener("keydown", closeOnEscape);
  const closed = new MutationObserver(() => {
    if (layers.includes(opened) && !isHidden(layer)) return;
    closed.disconnect();
    removeLayer(opened);
  });
  for (let el: Element | null = layer; el; el = el.parentElement) closed.observe(el, { attributeFilter: ["hidden", "class"] });
  navigationScope().whenOver(() => close(opened));
  return () => close(opened);
}

/** Closes the topmost layer, list or sheet over the page. Returns false if there is none. */
export function closeLayer(): boolean {
  const top = topLayer();
  if (top) {
    close(top);
    top.left?.();
    return true;
  }
  const wayOut = find(document.querySelectorAll(WAYS_OUT)).filter(isShown).at(-1);
  wayOut?.click();
  return Boolean(wayOut);
}

/** What closes the lists and sheets that a page shows by itself. */
const WAYS_OUT = `${BACKDROPS}, .pp-bottom-page > .pull-area`;

const isHidden = (el: Element) => !el.isConnected || el.closest("[hidden], .hidden") !== null;

/** A layer on another page stays open there. */
const topLayer = () => layers.filter(({ layer }) => isShown(layer)).at(-1);

function closeOnEscape(event: KeyboardEvent): void {
  if (event.key !== "Escape" || event.defaultPrevented || !topLayer()) return;
  event.preventDefault();
  closeLayer();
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
  // What has hidden the layer may have moved the focus already
  const isFree = focused.contains(removed.layer) || removed.layer.contains(focused);
  if (isFree && removed.before instanceof HTMLElement && isShown(removed.before)) removed.before.focus({ preventScroll: true });
}

/** Blocks everything but the topmost layer and its backdrop. */
function blockElementsBelow(): void {
  for (const el of covered) el.inert = false;
  covered = [];
  const top = topLayer()?.layer;
  const end = top?.closest('[data-role="page"]') ?? document.body;
  for (let el = top; el && el !== end; el = el.parentElement ?? undefined) {
    const others = find(el.parentElement?.children).filter((other) => other !== el && !other.inert && !other.matches(BACKDROPS));
    for (const other of others) other.inert = true;
    covered.push(...others);
  }
}

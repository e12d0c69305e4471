import { find, hide, isShown, show } from "../elements.ts";
import { navigationScope } from "../place/navigation.ts";
import { ignoreDoubleTap, ignoreEarlyTaps } from "../place/tapGuard.ts";
import { BACKDROPS, CONTROLS } from "../taps/pressable.ts";

interface LayerOptions {
  /** How the layer goes, when hiding it isn't all. */
  close?: () => void;
  /** Hears that the customer left by the Escape or the back key. */
  left?: () => void;
  /** Has the focus first; else the layer's first control. */
  first?: HTMLElement;
}

interface Layer extends LayerOptions {
  layer: HTMLElement;
  /** Where the focus was. */
  before: Element | null;
}

/** The lowest first. */
let layers: Layer[] = [];
let covered: HTMLElement[] = [];

/**
 * Shows what lies over a page, or over all pages: what is below can't be reached, and the Escape and the back key close it. Then
 * the focus returns to where it was. It goes with the customer: none is left open for the next page, or the next visit. Gives the
 * function that closes it; whoever else hides it does as well.
 */
export function openLayer(layer: HTMLElement, ways: LayerOptions = {}): () => void {
  const open = layers.find((other) => other.layer === layer);
  const opened: Layer = { ...ways, layer, before: open?.before ?? document.activeElement };
  layers = [...layers.filter((other) => other !== open && other.layer.isConnected), opened];
  show(layer);
  ignoreEarlyTaps(layer);
  blockElementsBelow();
  (ways.first ?? find(layer.querySelectorAll(`${CONTROLS}, [tabindex]`)).find(isShown))?.focus({ preventScroll: true });
  // The same listener again changes nothing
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

/** Closes what lies over the page. False when nothing does. */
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

/** Of the lists and sheets that a page shows by itself. */
const WAYS_OUT = `${BACKDROPS}, .pp-bottom-page > .pull-area`;

const isHidden = (el: Element) => !el.isConnected || el.closest("[hidden], .hidden") !== null;

/** One that is open on another page waits there. */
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

function removeLayer(gone: Layer): void {
  if (!layers.includes(gone)) return;
  layers = layers.filter((layer) => layer !== gone);
  ignoreDoubleTap();
  blockElementsBelow();
  const focused = document.activeElement ?? document.body;
  // Whoever has hidden the layer may have given the focus to something else
  const isFree = focused.contains(gone.layer) || gone.layer.contains(focused);
  if (isFree && gone.before instanceof HTMLElement && isShown(gone.before)) gone.before.focus({ preventScroll: true });
}

/** Everything beside the way from the topmost layer up to the page, or to the body, is out of reach; its backdrop isn't. */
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

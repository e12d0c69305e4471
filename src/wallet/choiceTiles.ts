import { join, type Safe, safe, setHtml } from "../core/markup.ts";
import { find } from "../screen/elements.ts";
import { bindClick } from "../screen/taps/taps.ts";

/** Draws tiles (class `tiles`) of which one at most is chosen. Gives the function that marks it: by its place, from 0. */
export function choiceTiles<T>(box: Element, items: T[], draw: (item: T) => Safe, chosen: (item: T) => void) {
  setHtml(box, join(...items.map((item) => safe`<button type="button" aria-pressed="false">${draw(item)}</button>`)));
  const tiles = find(box.children);
  const mark = (index: number) =>
    tiles.forEach((tile, i) => {
      tile.classList.toggle("active", i === index);
      tile.ariaPressed = String(i === index);
    });
  bindClick(tiles, (tile) => {
    const index = tiles.indexOf(tile);
    mark(index);
    for (const item of items.slice(index, index + 1)) chosen(item);
  });
  return mark;
}

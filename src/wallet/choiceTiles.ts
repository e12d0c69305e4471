import { join, type Safe, safe, setHtml } from "../core/markup.ts";
import { find } from "../screen/elements.ts";
import { bindClick } from "../screen/taps/taps.ts";

/**
 * Fills a box of the class `tiles` with tiles of which the customer chooses one. Returns a function that marks the tile with an index as
 * chosen, or none for -1.
 */
export function showChoiceTiles<T>(box: Element, items: T[], makeContent: (item: T) => Safe, onChosen: (item: T) => void) {
  setHtml(box, join(...items.map((item) => safe`<button type="button" aria-pressed="false">${makeContent(item)}</button>`)));
  const tiles = find(box.children);
  const mark = (index: number) =>
    tiles.forEach((tile, i) => {
      tile.classList.toggle("active", i === index);
      tile.ariaPressed = String(i === index);
    });
  bindClick(tiles, (tile) => {
    const index = tiles.indexOf(tile);
    mark(index);
    for (const item of items.slice(index, index + 1)) onChosen(item);
  });
  return mark;
}

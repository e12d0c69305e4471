import { joinHtml, type SafeHtml, safe, setHtml } from "../core/markup.ts";
import { find } from "../screen/elements.ts";
import { bindClick } from "../screen/taps/taps.ts";

/**
 * Fills `box` with a tile for each item. A tap highlights a tile and runs `onPick`. The returned function highlights the tile at an index,
 * or none for -1. It doesn't run `onPick`.
 */
export function showChoiceTiles<T>(box: Element, items: T[], makeContent: (item: T) => SafeHtml, onPick: (item: T) => void) {
  setHtml(box, joinHtml(...items.map((item) => safe`<button type="button" aria-pressed="false">${makeContent(item)}</button>`)));
  const tiles = find(box.children);
  const highlight = (index: number) =>
    tiles.forEach((tile, i) => {
      tile.classList.toggle("active", i === index);
      tile.ariaPressed = String(i === index);
    });
  bindClick(tiles, (tile) => {
    const index = tiles.indexOf(tile);
    highlight(index);
    for (const item of items.slice(index, index + 1)) onPick(item);
  });
  return highlight;
}

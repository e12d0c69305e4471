export interface ImageItem {
  value: string;
  text: string;
  image?: string;
  selected?: boolean;
}

/**
 * Fills the box with a drop-down whose options may carry pictures; a later call replaces it. The chosen value stands in the
 * box's element of class `dd-selected-value`. Without a selected item the first one is shown.
 */
export function imageMenu(box: HTMLElement, items: ImageItem[], picked?: (item: ImageItem) => void): void {
  const menu = document.createElement("details");
  const shown = document.createElement("summary");
  const value = document.createElement("input");
  value.type = "hidden";
  value.className = "dd-selected-value";

  const choose = (item: ImageItem) => {
    value.value = item.value;
    shown.replaceChildren(...face(item));
    menu.open = false;
  };
  const options = items.map((item) => {
    const option = document.createElement("button");
    option.type = "button";
    option.append(...face(item));
    option.addEventListener("click", () => {
      choose(item);
      shown.focus();
      picked?.(item);
    });
    return option;
  });

  const first = items.find((item) => item.selected) ?? items[0];
  if (first) choose(first);
  menu.append(shown, ...options);
  box.classList.add("dd-container");
  box.replaceChildren(menu, value);
}

function face({ image, text }: ImageItem): Node[] {
  const label = document.createTextNode(text);
  if (!image) return [label];
  const picture = document.createElement("img");
  picture.src = image;
  picture.alt = "";
  return [picture, label];
}

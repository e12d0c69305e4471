type Value = string | number | boolean | undefined | ((event: Event) => void);

/** Makes an element with these attributes and this content. A function under a name like "onclick" becomes a listener. */
export function el<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  attributes: Record<string, Value> = {},
  ...content: (Node | string | undefined)[]
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(attributes)) {
    if (typeof value === "function") element.addEventListener(name.slice(2), value);
    else if (typeof value === "boolean" && name.startsWith("aria-")) element.setAttribute(name, String(value));
    else if (value === true) element.setAttribute(name, "");
    else if (value !== undefined && value !== false) element.setAttribute(name, String(value));
  }
  element.append(...content.filter((part) => part !== undefined));
  return element;
}

/** Makes one of the app's icons, by its file's name without ".svg". It has the colour of the text around it. */
export const icon = (name: string) =>
  el("i", { class: "icon", style: `--drawing:url("/ic/${name}.svg")`, "aria-hidden": "true" });

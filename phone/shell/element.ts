type Value = string | number | boolean | undefined | ((event: Event) => void);

/** Makes an element. `about` holds attributes, and listeners under names like "onclick". Texts are never read as markup. */
export function el<K extends keyof HTMLElementTagNameMap>(
  tag: K,
  about: Record<string, Value> = {},
  ...content: (Node | string | undefined)[]
): HTMLElementTagNameMap[K] {
  const element = document.createElement(tag);
  for (const [name, value] of Object.entries(about)) {
    if (typeof value === "function") element.addEventListener(name.slice(2), value);
    else if (typeof value === "boolean" && name.startsWith("aria-")) element.setAttribute(name, String(value));
    else if (value === true) element.setAttribute(name, "");
    else if (value !== undefined && value !== false) element.setAttribute(name, String(value));
  }
  element.append(...content.filter((c) => c !== undefined));
  return element;
}

/** Makes one of the app's own icons, in the colour of the text around it. */
export const icon = (name: string) =>
  el("i", { class: "icon", style: `--drawing:url("/ic/${name}.svg")`, "aria-hidden": "true" });

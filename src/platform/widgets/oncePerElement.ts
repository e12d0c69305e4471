/** Makes a widget at its first use on an element, and gives the same one from then on. */
export function oncePerElement<E extends Element, Settings extends unknown[], Widget>(
  make: (el: E, ...settings: Settings) => Widget,
): (el: E, ...settings: Settings) => Widget {
  const made = new WeakMap<E, { widget: Widget }>();
  return (el, ...settings) => {
    const entry = made.get(el) ?? { widget: make(el, ...settings) };
    made.set(el, entry);
    return entry.widget;
  };
}

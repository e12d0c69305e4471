/** Wraps a function that makes a widget for an element: the first call makes it, later calls return that one and ignore their settings. */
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

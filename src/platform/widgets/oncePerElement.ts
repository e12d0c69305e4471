/** Wraps `make`, so that it makes one widget for each element. Later calls for the element return that widget and ignore their settings. */
export function oncePerElement<E extends Element, Settings extends unknown[], Widget>(
  make: (el: E, ...settings: Settings) => Widget,
): (el: E, ...settings: Settings) => Widget {
  const made = new WeakMap<E, { widget: Widget }>();
  return (el, ...settings) => {
    const existing = made.get(el) ?? { widget: make(el, ...settings) };
    made.set(el, existing);
    return existing.widget;
  };
}

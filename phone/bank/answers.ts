const XML_INSTANCE = "http://www.w3.org/2001/XMLSchema-instance";

/** An answer as the real back end writes it: a list of one as its bare element, an empty value as a nil marker, or no list at all. */
export function asSent(answer: object): unknown {
  let markers = 0;
  // There are two forms of the marker, and the app has to know both
  const nil = () => (markers++ % 2 ? { nil: "true" } : { "": XML_INSTANCE, nil: "true" });

  let lists = 0;
  const isLeftOut = (value: unknown) => value === undefined || (Array.isArray(value) && !value.length && lists++ % 2 === 1);

  const write = (value: unknown): unknown => {
    if (value === "" || value === null || (Array.isArray(value) && value.length === 0)) return nil();
    if (Array.isArray(value)) return value.length === 1 ? write(value[0]) : value.map(write);
    if (typeof value !== "object") return value;
    return Object.fromEntries(Object.entries(value).flatMap(([name, inner]) => (isLeftOut(inner) ? [] : [[name, write(inner)]])));
  };
  return write(answer);
}

/** The largest text size that the screens are made for. */
const MAX_PERCENT = 200;

/** Sets the size of all text on an iPhone, in percent. Native calls it by name. Android's web view enlarges text by itself. */
export function changeTextSize(percent: unknown): void {
  const size = Number(percent);
  if (size > 0) document.documentElement.style.setProperty("--text-size", `${Math.min(size, MAX_PERCENT)}%`);
}

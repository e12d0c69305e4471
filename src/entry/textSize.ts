/** The largest text size that the screens are made for. */
const MAX_PERCENT = 200;

/** Sets the size of all text, in percent. Native calls this function on an iPhone. Android's web view enlarges text by itself. */
export function changeTextSize(percent: unknown): void {
  const size = Number(percent);
  if (size > 0) document.documentElement.style.setProperty("--text-size", `${Math.min(size, MAX_PERCENT)}%`);
}

/** What the screens are made for. */
const LARGEST = 200;

/**
 * An iPhone's word of how large the customer wants all text, in percent: its web view enlarges what the page tells it to. That of
 * Android does it by itself.
 */
export function changeTextSize(percent: unknown): void {
  const size = Number(percent);
  if (size > 0) document.documentElement.style.setProperty("--text-size", `${Math.min(size, LARGEST)}%`);
}

/**
 * Makes an element work like a button with the keyboard and screen readers. If it is or contains a button, link or field, only makes Enter
 * and space act as a tap on read-only fields, such as dates. `bindClick` calls it.
 */
export function makePressable(el: HTMLElement): void {
  el.addEventListener("keydown", pressByKey);
  // Screen readers don't find controls inside a button, and backdrops needn't be reached by keyboard
  if (el.matches(`${CONTROLS}, ${BACKDROPS}, .bg-manual, .bg-noti-gift`) || el.querySelector(`${CONTROLS}, [tabindex]`)) return;
  if (!el.hasAttribute("role")) el.setAttribute("role", "button");
  el.tabIndex = 0;
}

export const CONTROLS = "a[href], button, input, select, textarea";
/** The elements that shade a page below its lists and sheets. A tap on one closes them. */
export const BACKDROPS = ".bg-overlay, .bg-transparent, .bg-guide";

/** Turns the Enter and space keys into a tap. Buttons and links do so themselves, but read-only fields need this to open their picker. */
function pressByKey(event: KeyboardEvent): void {
  const { target, key } = event;
  if ((key !== "Enter" && key !== " ") || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  if (!target.matches(`input[readonly], [tabindex]:not(${CONTROLS})`)) return;
  event.preventDefault();
  target.click();
}

/** Makes an element work with the keyboard and screen readers like a button, if it isn't one already. */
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

/** Turns the Enter and the space key into a tap. Not for buttons and links, which do so themselves; a read-only field opens its picker. */
function pressByKey(event: KeyboardEvent): void {
  const { target, key } = event;
  if ((key !== "Enter" && key !== " ") || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  if (!target.matches(`input[readonly], [tabindex]:not(${CONTROLS})`)) return;
  event.preventDefault();
  target.click();
}

/** Lets the keyboard and screen readers press an element that is no button or link by itself. */
export function makePressable(el: HTMLElement): void {
  el.addEventListener("keydown", pressByKey);
  // Inside a button, screen readers see no controls; and a backdrop is nothing to walk to
  if (el.matches(`${CONTROLS}, ${BACKDROPS}, .bg-manual, .bg-noti-gift`) || el.querySelector(`${CONTROLS}, [tabindex]`)) return;
  if (!el.hasAttribute("role")) el.setAttribute("role", "button");
  el.tabIndex = 0;
}

export const CONTROLS = "a[href], button, input, select, textarea";
/** What shades a page under its lists and sheets. A tap on it closes them. */
export const BACKDROPS = ".bg-overlay, .bg-transparent, .bg-guide";

/** Buttons and links do this themselves. A read-only field opens a picker, as a tap on it does. */
function pressByKey(event: KeyboardEvent): void {
  const { target, key } = event;
  if ((key !== "Enter" && key !== " ") || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  if (!target.matches(`input[readonly], [tabindex]:not(${CONTROLS})`)) return;
  event.preventDefault();
  target.click();
}

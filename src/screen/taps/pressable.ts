/** Lets the keyboard and screen readers press an element that is no button or link by itself. */
export function makePressable(el: HTMLElement): void {
  el.addEventListener("keydown", pressByKey);
  // Inside a button, screen readers see no controls; and a backdrop is nothing to walk to
  if (el.matches(`${CONTROLS}, ${BACKDROPS}`) || el.querySelector(`${CONTROLS}, [tabindex]`)) return;
  if (!el.hasAttribute("role")) el.setAttribute("role", "button");
  el.tabIndex = 0;
}

const CONTROLS = "a[href], button, input, select, textarea";
const BACKDROPS = ".bg-overlay, .bg-transparent, .bg-guide, .bg-manual, .bg-noti-gift";

/** Buttons and links do this themselves. A read-only field opens a picker, as a tap on it does. */
function pressByKey(event: KeyboardEvent): void {
  const { target, key } = event;
  if ((key !== "Enter" && key !== " ") || event.defaultPrevented || !(target instanceof HTMLElement)) return;
  if (!target.matches(`input[readonly], [tabindex]:not(${CONTROLS})`)) return;
  event.preventDefault();
  target.click();
}

import { getScreenDisplaySize, isAndroid } from "../../native/device.ts";
import { keyboard, noteKeyboard } from "../../native/keyboard.ts";
import { activePage } from "../../platform/frame.ts";
import { find, findIn, isShown } from "../elements.ts";
import { endRoom } from "./keyboard.ts";

/** What fields do by their marks, on every page. */
export function startFields(): void {
  document.addEventListener("input", keepDigits, true);
  document.addEventListener("input", dropAtOnce, true);
  document.addEventListener("focusout", dropForbidden, true);
  document.addEventListener("paste", tellOfPaste);
  document.addEventListener("focusin", keepInView);
}

/** Takes out of a field what a transfer message may not hold. */
function dropForbidden({ target: field }: Event): void {
  if (!isTextField(field) || field.dataset.type !== "checkspecial") return;
  const allowed = allowedIn(field.value);
  if (field.value.normalize("NFC") !== allowed) field.value = allowed;
}

/** Some keyboards type letter and mark apart: joined, they are one allowed letter. */
const allowedIn = (text: string): string =>
  text
    .normalize("NFC")
    .replace(/\s*\n\s*/g, " ")
    .replace(FORBIDDEN, "");

/** Some fields lose it as it is typed. What the keyboard still composes stays whole. */
function dropAtOnce(event: Event): void {
  const { target: field } = event;
  const isWhole = (event as InputEvent).inputType !== "insertCompositionText";
  if (!isWhole || !isTextField(field) || !field.matches("[data-at-once]")) return;
  const typed = field.value;
  const caret = allowedIn(typed.slice(0, field.selectionStart ?? typed.length)).length;
  dropForbidden(event);
  // What is typed next belongs there, not at the end
  if (field.value !== typed) field.setSelectionRange(caret, caret);
}

const FORBIDDEN = /[^a-z0-9 \-áàãảạâấầậẩẫăắẵặằẳèéẽẹẻêếểễệềóỏõòọôốổỗộồơớờỡợởíỉĩìịúủũùụưứửữừựýỷỹỳỵđ]/gi;

function keepDigits({ target }: Event): void {
  if (!(target instanceof HTMLInputElement) || target.dataset.type !== "digits") return;
  if (/\D/.test(target.value)) target.value = target.value.replace(/\D/g, "");
}

/** The event comes before the text is in the field. */
function tellOfPaste({ target }: Event): void {
  if (target instanceof HTMLInputElement) setTimeout(() => target.dispatchEvent(new Event("change", { bubbles: true })));
}

let scrolling: number | undefined;

/** On Android, gives the page the room above the keyboard, and scrolls to a field that the keyboard covers once it stands. */
function keepInView({ target }: Event): void {
  if (!isAndroid() || !isTextField(target) || target.readOnly) return;
  getScreenDisplaySize(({ visible, height }) => {
    noteKeyboard({ visible, height: Math.ceil(height) });
    if (hasFocus(target)) resizeLayout();
  });
  clearTimeout(scrolling);
  scrolling = window.setTimeout(() => scrollViewAutomatic(target), 1000);
}

/** Without it the keyboard has gone, or belongs to another field. */
const hasFocus = (field: Element): boolean => document.activeElement === field;

function scrollViewAutomatic(field: HTMLElement): void {
  const content = activePage()?.querySelector('[data-role="content"]');
  if (!content?.contains(field) || !hasFocus(field)) return;
  const [at, view] = [field.getBoundingClientRect(), content.getBoundingClientRect()];
  const isCovered = at.bottom > Math.min(view.bottom, keyboard().visible ?? view.bottom);
  // Else the customer sees it, or has scrolled on: nothing moves away from under their finger
  if (isCovered) content.scrollBy({ top: at.top - view.top - 30, behavior: "smooth" });
  resizeLayout();
}

/** Lets the end of the content scroll up over the keyboard. The keyboard's end takes the room back. */
function resizeLayout(): void {
  const page = activePage();
  const marked = find(page?.querySelectorAll('[data-last-child="true"]')).find(isShown);
  const last = marked ?? findIn(page, '[data-role="content"] > *').filter(isShown).at(-1);
  if (!page || !last) return;

  const { isOpen, height, visible } = keyboard();
  const list = last.matches(".filter-box") ? last.querySelector<HTMLElement>('[data-role="listview"]') : null;
  const target = list ?? last;
  // More may have come below what was last before
  endRoom(page);
  if (list)
    list.style.height = `${(visible ?? 0) - heightOf(page.querySelector('[data-role="header"]')) - heightOf(formBefore(list))}px`;
  else if (height) target.style.marginBottom = `${height + 20}px`;
  target.classList.add("css_last_child");

  const bar = page.querySelector(".fix-bottom");
  if (!bar || !visible || !isOpen) return;
  page.style.minHeight = page.style.maxHeight = `${visible}px`;
  target.style.marginBottom = `${heightOf(bar)}px`;
}

const formBefore = ({ previousElementSibling: form }: Element) => (form?.matches("form") ? form : null);
const heightOf = (el: Element | null): number => el?.getBoundingClientRect().height ?? 0;

const TEXT_TYPES = ["text", "email", "number", "password", "search", "tel", "url"];

const isTextField = (el: unknown): el is HTMLInputElement | HTMLTextAreaElement =>
  el instanceof HTMLTextAreaElement || (el instanceof HTMLInputElement && TEXT_TYPES.includes(el.type));

import { askKeyboardHeight, isAndroid } from "../../native/device.ts";
import { keyboardState, updateKeyboardState } from "../../native/keyboard.ts";
import { activePage } from "../../platform/documentPages.ts";
import { find, findIn, isShown } from "../elements.ts";
import { removeKeyboardSpace } from "./keyboard.ts";

/**
 * Keeps the field in which the customer types above the keyboard, from now on. Removes all but digits while they type in a field with
 * `data-type="digits"`, and special characters when they leave one with "checkspecial". `startPages` calls it.
 */
export function startFields(): void {
  document.addEventListener("input", removeNonDigits, true);
  document.addEventListener("input", removeWhileTyping, true);
  document.addEventListener("focusout", removeForbiddenCharacters, true);
  document.addEventListener("paste", raiseChangeAfterPaste);
  document.addEventListener("focusin", keepFieldVisible);
}

/**
 * Removes all but letters, digits, spaces and hyphens from a field marked `data-type="checkspecial"`. Leaves the signs that its
 * `data-allows` lists, such as "_&/".
 */
function removeForbiddenCharacters({ target: field }: Event): void {
  if (!isTextField(field) || field.dataset.type !== "checkspecial") return;
  const allowed = withoutForbiddenCharacters(field.value, field.dataset.allows);
  if (field.value !== allowed) field.value = allowed;
}

/**
 * Returns a text with only letters, digits, spaces, hyphens and the signs in `allowedSigns`. Where other signs separate a number from
 * something, a space takes their place.
 */
const withoutForbiddenCharacters = (text: string, allowedSigns = ""): string =>
  text
    // Some keyboards send a letter and its accent as two characters: joined, they are one allowed letter
    .normalize("NFC")
    .replace(/\s*\n\s*/g, " ")
    .replace(new RegExp(`[^${LETTERS}\\d \\-${allowedSigns}]+`, "gi"), (signs, at, whole) => {
      // "1,5" must not become 15, nor "12A/5" 12A5
      const neighbours = whole.charAt(at - 1) + whole.charAt(at + signs.length);
      return /\d\S|\S\d/.test(neighbours) ? " " : "";
    });

/** Removes forbidden characters while the customer types, in fields marked `data-at-once`. Waits while a letter is being composed. */
function removeWhileTyping(event: Event): void {
  const { target: field } = event;
  const isWhole = (event as InputEvent).inputType !== "insertCompositionText";
  if (!isWhole || !isTextField(field) || !field.matches("[data-at-once]")) return;
  const typed = field.value;
  const beforeCaret = typed.slice(0, field.selectionStart ?? typed.length);
  // The next key decides what becomes of the "/" in "12/5"
  if (withoutForbiddenCharacters(beforeCaret.slice(-1), field.dataset.allows) === "") return;
  const caret = withoutForbiddenCharacters(beforeCaret, field.dataset.allows).length;
  removeForbiddenCharacters(event);
  // Without this the next letter would go to the end
  if (field.value !== typed) field.setSelectionRange(caret, caret);
}

const LETTERS = "a-záàãảạâấầậẩẫăắẵặằẳèéẽẹẻêếểễệềóỏõòọôốổỗộồơớờỡợởíỉĩìịúủũùụưứửữừựýỷỹỳỵđ";

function removeNonDigits({ target }: Event): void {
  if (!(target instanceof HTMLInputElement) || target.dataset.type !== "digits") return;
  if (/\D/.test(target.value)) target.value = target.value.replace(/\D/g, "");
}

/** Raises "change" after a paste. The timeout is needed as "paste" comes before the text is in the field. */
function raiseChangeAfterPaste({ target }: Event): void {
  if (target instanceof HTMLInputElement) setTimeout(() => target.dispatchEvent(new Event("change", { bubbles: true })));
}

let scrolling: number | undefined;

/** On Android, adds space for the keyboard below the page's content, and scrolls to the field if the keyboard covers it. */
function keepFieldVisible({ target }: Event): void {
  if (!isAndroid() || !isTextField(target) || target.readOnly) return;
  askKeyboardHeight(({ visible, height }) => {
    updateKeyboardState({ visible, height: Math.ceil(height) });
    if (hasFocus(target)) addKeyboardSpace();
  });
  clearTimeout(scrolling);
  scrolling = window.setTimeout(() => scrollToCoveredField(target), 1000);
}

const hasFocus = (field: Element): boolean => document.activeElement === field;

function scrollToCoveredField(field: HTMLElement): void {
  const content = activePage()?.querySelector('[data-role="content"]');
  if (!content?.contains(field) || !hasFocus(field)) return;
  const [at, view] = [field.getBoundingClientRect(), content.getBoundingClientRect()];
  const isCovered = at.bottom > Math.min(view.bottom, keyboardState().visible ?? view.bottom);
  // Otherwise the customer sees the field, or has scrolled on themselves
  if (isCovered) content.scrollBy({ top: at.top - view.top - 30, behavior: "smooth" });
  addKeyboardSpace();
}

/** Adds space below the page's content, so that its end can be scrolled up above the keyboard. */
function addKeyboardSpace(): void {
  const page = activePage();
  const marked = find(page?.querySelectorAll('[data-last-child="true"]')).find(isShown);
  const last = marked ?? findIn(page, '[data-role="content"] > *').filter(isShown).at(-1);
  if (!page || !last) return;

  const { isOpen, height, visible } = keyboardState();
  const list = last.matches(".filter-box") ? last.querySelector<HTMLElement>('[data-role="listview"]') : null;
  const target = list ?? last;
  // Another element may have been the last one before
  removeKeyboardSpace(page);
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

import { isPictureAddress, type SafeHtml, safe, toPlainText } from "../../core/markup.ts";
import { makeSlidingRow } from "../../screen/lists/slidingRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { noticePictureAddress } from "../icons.ts";

/** Returns the row of a notice. With `onDelete`, the row slides aside to show a delete button. */
export const noticeRow = (notice: Notice, onTap: () => void, onDelete?: () => void): HTMLElement =>
  makeSlidingRow({
    content: contentOf(notice),
    spoken: titleOf(notice),
    buttons: onDelete ? [{ label: getText("common.delete"), danger: true, onTap: onDelete }] : [],
    onTap,
  });

/** Returns the row of a notice with a check box. `key` is the value of the box. */
export const checkboxRow = (notice: Notice, key: string): SafeHtml =>
  safe`<li><label><input type="checkbox" class="markInput" value="${key}">${contentOf(notice)}</label></li>`;

const MAX_PREVIEW_LENGTH = 150;

/** Cuts a message of more than 150 characters for the list of notices, after a whole word if possible, and adds "...". */
export function shortenMessage(text: string): string {
  if (text.length <= MAX_PREVIEW_LENGTH) return text;
  const start = text.slice(0, MAX_PREVIEW_LENGTH);
  const end = start.lastIndexOf(" ");
  return `${end < 0 ? start : start.slice(0, end)}...`;
}

const titleOf = ({ title = "" }: Notice): string => toPlainText(title);

function contentOf(notice: Notice): SafeHtml {
  const picture = noticePictureAddress(notice);
  const isRead = notice.viewStatus === "Y";
  const mark = safe`<i class="unread" role="img" aria-label="${say("Chưa đọc", "Unread")}"></i>`;
  return safe`<span class="alert-content ${isRead && "viewed"}">${!isRead && mark}
    ${isPictureAddress(picture) && safe`<img src="${picture}" alt="">`}
    <b>${titleOf(notice)}</b><span>${shortenMessage(toPlainText(notice.message ?? ""))}</span><span class="hint">${notice.startTime}</span>
  </span>`;
}

import { isPicture, type Safe, safe, toPlainText } from "../../core/markup.ts";
import { slidingRow } from "../../screen/lists/slidingRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { noticePicture } from "../icons.ts";

/** Makes the row of a notice, which opens it when tapped. With `remove`, the row slides aside for a delete button. */
export const noticeRow = (notice: Notice, open: () => void, remove?: () => void): HTMLElement =>
  slidingRow({
    content: contentOf(notice),
    name: titleOf(notice),
    buttons: remove ? [{ label: getText("common.delete"), danger: true, run: remove }] : [],
    tapped: open,
  });

/** Makes the row of a notice with a check box, for choosing several. */
export const checkboxRow = (notice: Notice, key: string): Safe =>
  safe`<li><label><input type="checkbox" class="markInput" value="${key}">${contentOf(notice)}</label></li>`;

const MAX_PREVIEW_LENGTH = 150;

/** Cuts a message to the length that the list shows, after a whole word if possible. */
export function shortenMessage(text: string): string {
  if (text.length <= MAX_PREVIEW_LENGTH) return text;
  const start = text.slice(0, MAX_PREVIEW_LENGTH);
  const end = start.lastIndexOf(" ");
  return `${end < 0 ? start : start.slice(0, end)}...`;
}

const titleOf = ({ title = "" }: Notice): string => toPlainText(title);

function contentOf(notice: Notice): Safe {
  const picture = noticePicture(notice);
  const isRead = notice.viewStatus === "Y";
  const mark = safe`<i class="unread" role="img" aria-label="${say("Chưa đọc", "Unread")}"></i>`;
  return safe`<span class="alert-content ${isRead && "viewed"}">${!isRead && mark}
    ${isPicture(picture) && safe`<img src="${picture}" alt="">`}
    <b>${titleOf(notice)}</b><span>${shortenMessage(toPlainText(notice.message ?? ""))}</span><span class="hint">${notice.startTime}</span>
  </span>`;
}

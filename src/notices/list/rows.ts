import { dropMarkup, isPicture, type Safe, safe } from "../../core/markup.ts";
import { slidingRow } from "../../screen/lists/slidingRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { pictureOf } from "../icons.ts";

/** A row that opens its notice, and slides aside for the button that deletes it when there is somebody who may. */
export const readingRow = (notice: Notice, open: () => void, remove?: () => void): HTMLElement =>
  slidingRow({
    content: contentOf(notice),
    name: titleOf(notice),
    buttons: remove ? [{ label: getText("common.delete"), danger: true, run: remove }] : [],
    tapped: open,
  });

/** The same row to tick. */
export const tickRow = (notice: Notice, key: string): Safe =>
  safe`<li><label><input type="checkbox" class="markInput" value="${key}">${contentOf(notice)}</label></li>`;

const MOST = 150;

/** The beginning of a text: whole words, as far as there are any. */
export function shorten(text: string): string {
  if (text.length <= MOST) return text;
  const start = text.slice(0, MOST);
  const end = start.lastIndexOf(" ");
  return `${end < 0 ? start : start.slice(0, end)}...`;
}

const titleOf = ({ title = "" }: Notice): string => dropMarkup(title);

function contentOf(notice: Notice): Safe {
  const picture = pictureOf(notice);
  const isRead = notice.viewStatus === "Y";
  const mark = safe`<i class="unread" role="img" aria-label="${say("Chưa đọc", "Unread")}"></i>`;
  return safe`<span class="alert-content ${isRead && "viewed"}">${!isRead && mark}
    ${isPicture(picture) && safe`<img src="${picture}" alt="">`}
    <b>${titleOf(notice)}</b><span>${shorten(dropMarkup(notice.message ?? ""))}</span><span class="hint">${notice.startTime}</span>
  </span>`;
}

import { loadingIcon, type SafeHtml, safe } from "../../core/markup.ts";
import { getText } from "../../texts/texts.ts";

type Text = string | number | SafeHtml | undefined;

/** The texts of a row: one on each side, with an optional smaller line below. */
export interface RowTexts {
  left: Text;
  right: Text;
  belowLeft?: Text;
  belowRight?: Text;
  leftClass?: string;
  rightClass?: string;
}

/** Returns a row that can't be tapped. */
export const listRow = (row: RowTexts): SafeHtml => safe`<li class="row">${sides(row)}</li>`;

/** Returns a row that is a button, and whose left text is a number or code. The caller binds its tap. */
export const numberRow = (row: RowTexts): SafeHtml =>
  safe`<li><button type="button">${sides({ ...row, leftClass: "number" })}</button></li>`;

/** Returns a heading for a group of rows. */
export const groupRow = (name: Text): SafeHtml => safe`<li class="group">${name}</li>`;

/** Returns a row of column titles. */
export const headRow = (left: Text, right: Text, belowRight?: Text): SafeHtml =>
  safe`<li class="row heads"><span>${left}</span><b>${right}${belowRight && safe`<br>${belowRight}`}</b></li>`;

export const loadingRow = safe`<li class="empty">${loadingIcon}</li>`;
/** Returns a row that says that the list is empty. */
export const emptyRow = (text: Text = getText("loanInfo.nullData")): SafeHtml => safe`<li class="empty">${text}</li>`;

/** Returns a row with a text, such as that the list couldn't be loaded, and a button to try again. The caller binds the button's tap. */
export const retryRow = (text: Text): SafeHtml =>
  safe`<li class="empty"><p>${text}</p><button type="button" class="btn plain">${getText("common.tryagain")}</button></li>`;

const sides = ({ left, right, belowLeft, belowRight, leftClass, rightClass }: RowTexts) => {
  const below = (text: Text) => text && safe`<span class="hint">${text}</span>`;
  return safe`<span class="${leftClass}">${left}${below(belowLeft)}</span><b class="${rightClass}">${right}${below(belowRight)}</b>`;
};

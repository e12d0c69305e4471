import { loadingIcon, type Safe, safe } from "../../core/markup.ts";
import { getText } from "../../texts/texts.ts";

type Text = string | number | Safe | undefined;

/** Both sides of a row, each with a smaller line below. */
export interface RowTexts {
  left: Text;
  right: Text;
  belowLeft?: Text;
  belowRight?: Text;
  leftClass?: string;
  rightClass?: string;
}

/** A row of a list that only informs. */
export const listRow = (row: RowTexts): Safe => safe`<li class="row">${sides(row)}</li>`;

/** A row to tap: it opens what its number or code names. The list's buttons, in their order, are to be bound. */
export const numberRow = (row: RowTexts): Safe =>
  safe`<li><button type="button">${sides({ ...row, leftClass: "number" })}</button></li>`;

/** Begins a group of rows. */
export const groupRow = (name: Text): Safe => safe`<li class="group">${name}</li>`;

/** Column titles, in the places of a row. */
export const headRow = (left: Text, right: Text, belowRight?: Text): Safe =>
  safe`<li class="row heads"><span>${left}</span><b>${right}${belowRight && safe`<br>${belowRight}`}</b></li>`;

export const loadingRow = safe`<li class="empty">${loadingIcon}</li>`;
export const emptyRow = (text: Text = getText("loanInfo.nullData")): Safe => safe`<li class="empty">${text}</li>`;

const sides = ({ left, right, belowLeft, belowRight, leftClass, rightClass }: RowTexts) => {
  const below = (text: Text) => text && safe`<span class="hint">${text}</span>`;
  return safe`<span class="${leftClass}">${left}${below(belowLeft)}</span><b class="${rightClass}">${right}${below(belowRight)}</b>`;
};

import { join, type Safe, safe, setHtml } from "../../core/markup.ts";
import { amountField } from "../../screen/fields/fields.ts";
import type { Attribute } from "../functions.ts";

/** What a provider wants the customer to fill in. */
export const inputsOf = (attributes: Attribute[] = []): Attribute[] => attributes.filter(({ applyType }) => applyType === "I");

interface Kind {
  /** Lines stand first, the amount last. */
  order: number;
  markup(id: string, hint: string): Safe;
}

const line: Kind = {
  order: 0,
  markup: (id, hint) => safe`<input id="${id}" maxlength="40" autocomplete="off" placeholder="${hint}">`,
};

const longText = (most: number): Kind => ({
  order: 1,
  markup: (id, hint) => safe`<textarea id="${id}" maxlength="${most}" placeholder="${hint}"></textarea>`,
});

const amount: Kind = {
  order: 2,
  markup: (id, hint) => safe`<input id="${id}" type="tel" class="autoNumber1" placeholder="${hint}">`,
};

/** Columns that aren't a line of text. */
const KINDS = new Map([
  ["billDesc", longText(200)],
  ["description", longText(70)],
  ["billAmount", amount],
  ["amount", amount],
]);

const kindOf = ({ columnName = "" }: Attribute): Kind => KINDS.get(columnName) ?? line;

export const isAmount = (input: Attribute): boolean => kindOf(input) === amount;

/** Writes the inputs that a provider asks for as fields, each under its name. Without any the place is hidden. */
export function showFields(place: HTMLElement | null, page: string, inputs: Attribute[]): void {
  if (!place) return;
  setHtml(place, join(...inputs.map((input) => fieldMarkup(`${page}_${input.columnName}`, input))));
  for (const field of place.querySelectorAll<HTMLInputElement>(".autoNumber1")) amountField(field);
  place.hidden = !inputs.length;
}

function fieldMarkup(id: string, input: Attribute): Safe {
  const { displayName, description = "" } = input;
  return safe`<div class="field"><label for="${id}">${displayName || description}</label>${kindOf(input).markup(id, description)}</div>`;
}

/** The inputs that become fields. Where `columns` are named it is they alone, in that order. The provider has its own picker. */
export function formOf(attributes: Attribute[], columns?: string[]): Attribute[] {
  const inputs = inputsOf(attributes).filter(({ columnName }) => columnName !== "providerName");
  if (columns) return columns.flatMap((column) => inputs.filter(({ columnName }) => columnName === column));
  return inputs.sort((a, b) => kindOf(a).order - kindOf(b).order);
}

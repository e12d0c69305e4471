import { dropMarkup, join, type Safe, safe, setHtml, withoutLinks } from "../../core/markup.ts";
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
  markup: (id, hint) => safe`<input id="${id}" class="autoNumber1" placeholder="${hint}">`,
};

/** Columns that aren't a line of text. */
type Kinds = Map<string | undefined, Kind>;

/** In a form that the provider lays out. */
const IN_FORM: Kinds = new Map([
  ["billDesc", longText(200)],
  ["billAmount", amount],
]);

/** Where a page asks for amount and message alone. */
const IN_ENTRIES: Kinds = new Map([
  ["description", longText(70)],
  ["amount", amount],
]);

const kindOf = ({ columnName }: Attribute, kinds = IN_FORM): Kind => kinds.get(columnName) ?? line;

/** Whether it is the amount of a form. */
export const isAmount = (input: Attribute): boolean => kindOf(input) === amount;

/** The inputs that become the fields of a form. The provider has its own picker. */
export const formOf = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes)
    .filter(({ columnName }) => columnName !== "providerName")
    .sort((a, b) => kindOf(a).order - kindOf(b).order);

/** Writes inputs as fields, each under its name. Without any the place is hidden. */
const fieldsBy =
  (kinds: Kinds) =>
  (place: HTMLElement | null, page: string, inputs: Attribute[]): void => {
    if (!place) return;
    setHtml(place, join(...inputs.map((input) => fieldMarkup(`${page}_${input.columnName}`, input, kindOf(input, kinds)))));
    for (const field of place.querySelectorAll<HTMLInputElement>(".autoNumber1")) amountField(field);
    place.hidden = !inputs.length;
  };

export const showFormFields = fieldsBy(IN_FORM);
export const showEntryFields = fieldsBy(IN_ENTRIES);

const fieldMarkup = (id: string, { displayName, description = "" }: Attribute, kind: Kind): Safe =>
  safe`<div class="field"><label for="${id}">${withoutLinks(displayName || description)}</label>${kind.markup(id, dropMarkup(description))}</div>`;

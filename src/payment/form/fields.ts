import { join, type Safe, safe, setHtml, toPlainText, toSafeHtmlWithoutLinks } from "../../core/markup.ts";
import { amountField } from "../../screen/fields/fields.ts";
import type { Attribute } from "../functions.ts";

/** Returns the attributes that the customer has to fill in. */
export const inputsOf = (attributes: Attribute[] = []): Attribute[] => attributes.filter(({ applyType }) => applyType === "I");

/** How an input is written into a form. */
interface FieldKind {
  /** Its place in the form: lines of text first, the amount last. */
  order: number;
  markup(id: string, hint: string): Safe;
}

const lineField: FieldKind = {
  order: 0,
  markup: (id, hint) => safe`<input id="${id}" maxlength="40" autocomplete="off" placeholder="${hint}">`,
};

const makeTextArea = (maxLength: number): FieldKind => ({
  order: 1,
  markup: (id, hint) => safe`<textarea id="${id}" maxlength="${maxLength}" placeholder="${hint}"></textarea>`,
});

const moneyField: FieldKind = {
  order: 2,
  markup: (id, hint) => safe`<input id="${id}" class="autoNumber1" placeholder="${hint}">`,
};

/** The kinds of fields by column. All other columns are a line of text. */
type FieldKinds = Map<string | undefined, FieldKind>;

/** For a form that asks for all that the provider wants. */
const FORM_FIELDS: FieldKinds = new Map([
  ["billDesc", makeTextArea(200)],
  ["billAmount", moneyField],
]);

/** For a page that asks only for amount and message. */
const ENTRY_FIELDS: FieldKinds = new Map([
  ["description", makeTextArea(70)],
  ["amount", moneyField],
]);

const kindOf = ({ columnName }: Attribute, kinds = FORM_FIELDS): FieldKind => kinds.get(columnName) ?? lineField;

/** True for the input that is the amount of a form. */
export const isAmountInput = (input: Attribute): boolean => kindOf(input) === moneyField;

/** Returns the inputs that become the fields of a form, in their order there. The provider isn't one, as it has its own picker. */
export const formInputs = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes)
    .filter(({ columnName }) => columnName !== "providerName")
    .sort((a, b) => kindOf(a).order - kindOf(b).order);

/** Makes a function that writes inputs into a page as fields. Each has its column's name in its id. Without inputs the place is hidden. */
const makeFieldWriter =
  (kinds: FieldKinds) =>
  (place: HTMLElement | null, page: string, inputs: Attribute[]): void => {
    if (!place) return;
    setHtml(place, join(...inputs.map((input) => fieldMarkup(`${page}_${input.columnName}`, input, kindOf(input, kinds)))));
    for (const field of place.querySelectorAll<HTMLInputElement>(".autoNumber1")) amountField(field);
    place.hidden = !inputs.length;
  };

/** Writes the fields of a form that asks for all that the provider wants. */
export const showFormFields = makeFieldWriter(FORM_FIELDS);
/** Writes the fields for amount and message. */
export const showEntryFields = makeFieldWriter(ENTRY_FIELDS);

const fieldMarkup = (id: string, { displayName, description = "" }: Attribute, kind: FieldKind): Safe =>
  safe`<div class="field"><label for="${id}">${toSafeHtmlWithoutLinks(displayName || description)}</label>${kind.markup(id, toPlainText(description))}</div>`;

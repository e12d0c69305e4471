import { joinHtml, type SafeHtml, safe, setHtml, toPlainText, toSafeHtmlWithoutLinks } from "../../core/markup.ts";
import { amountField } from "../../screen/fields/fields.ts";
import type { Attribute } from "../functions.ts";

/** Returns those attributes that are fields for the customer to fill in. */
export const inputsOf = (attributes: Attribute[] = []): Attribute[] => attributes.filter(({ applyType }) => applyType === "I");

/** How an attribute becomes a field of a form. */
interface FieldKind {
  /** Its place in the form: lines of text first, the amount last. */
  order: number;
  makeHtml(id: string, hint: string): SafeHtml;
}

const lineField: FieldKind = {
  order: 0,
  makeHtml: (id, hint) => safe`<input id="${id}" maxlength="40" autocomplete="off" placeholder="${hint}">`,
};

const makeTextArea = (maxLength: number): FieldKind => ({
  order: 1,
  makeHtml: (id, hint) => safe`<textarea id="${id}" maxlength="${maxLength}" placeholder="${hint}"></textarea>`,
});

const moneyField: FieldKind = {
  order: 2,
  makeHtml: (id, hint) => safe`<input id="${id}" class="autoNumber1" placeholder="${hint}">`,
};

/** The kinds of fields, by `columnName`. All others are a line of text. */
type FieldKinds = Map<string | undefined, FieldKind>;

/** For a form with all fields of a provider. */
const FORM_FIELDS: FieldKinds = new Map([
  ["billDesc", makeTextArea(200)],
  ["billAmount", moneyField],
]);

/** For a page with fields only for amount and message. */
const AMOUNT_PAGE_FIELDS: FieldKinds = new Map([
  ["description", makeTextArea(70)],
  ["amount", moneyField],
]);

const kindOf = ({ columnName }: Attribute, kinds = FORM_FIELDS): FieldKind => kinds.get(columnName) ?? lineField;

/** True for the amount field of a form with all fields of a provider. */
export const isAmountInput = (input: Attribute): boolean => kindOf(input) === moneyField;

/** Returns the attributes that are fields of a form, in the form's order. Leaves out the provider, as the page has a button for that. */
export const formInputs = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes)
    .filter(({ columnName }) => columnName !== "providerName")
    .sort((a, b) => kindOf(a).order - kindOf(b).order);

/** Makes a function that writes inputs into `place` as fields, with the ids `page_columnName`. Without inputs it hides the place. */
const makeFieldWriter =
  (kinds: FieldKinds) =>
  (place: HTMLElement | null, page: string, inputs: Attribute[]): void => {
    if (!place) return;
    setHtml(place, joinHtml(...inputs.map((input) => makeFieldHtml(`${page}_${input.columnName}`, input, kindOf(input, kinds)))));
    for (const field of place.querySelectorAll<HTMLInputElement>(".autoNumber1")) amountField(field);
    place.hidden = !inputs.length;
  };

/** Shows the form with all fields of a provider. Its amount is the column "billAmount". */
export const showFormFields = makeFieldWriter(FORM_FIELDS);
/** Shows the fields for amount and message, the columns "amount" and "description". */
export const showAmountFields = makeFieldWriter(AMOUNT_PAGE_FIELDS);

const makeFieldHtml = (id: string, { displayName, description = "" }: Attribute, kind: FieldKind): SafeHtml =>
  safe`<div class="field"><label for="${id}">${toSafeHtmlWithoutLinks(displayName || description)}</label>${kind.makeHtml(id, toPlainText(description))}</div>`;

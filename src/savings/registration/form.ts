import { removeUnicode } from "../../core/values.ts";
import { documentKind } from "../../customer/codes.ts";
import type { Identity } from "../../customer/file.ts";
import { find } from "../../screen/elements.ts";
import { getValueElement, setValueElement } from "../../screen/fields/fields.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";

export const PAGE = "guiTKCoKyHanPage1";

/** Who can change a field: a company keeps what its papers say, and nobody their phone number. */
type Lock = "company" | "companyWithPaper";

const FIELDS: { id: string; value: keyof Identity; lock?: Lock; isText?: boolean }[] = [
  { id: "customerName", value: "customerName", lock: "company", isText: true },
  { id: "issuseDate", value: "dateOfIssue", lock: "companyWithPaper" },
  { id: "issuseAddress", value: "placeOfIssue", lock: "companyWithPaper", isText: true },
  { id: "dob", value: "dateOfBirth" },
  { id: "email", value: "email" },
  { id: "address", value: "fullAddress", lock: "company", isText: true },
  { id: "mobilePhone", value: "mobilePhone" },
];

const field = (id: string) => find(`#${PAGE}_${id}`).find((el) => el instanceof HTMLInputElement) as HTMLInputElement | undefined;

/** Identity cards and passports. What else the bank has on record can't be shown here. */
const isPaper = (type?: string) => type === "1" || type === "2";

/** Fills the form with what the bank knows, and locks what the customer can't change. */
export function fillRegistration(customer: Identity): void {
  const isCompany = customer.custTypeId !== "1";
  const hasPaper = isPaper(customer.uniqueId);
  const isLocked = (lock?: Lock) => isCompany && (lock === "company" || (lock === "companyWithPaper" && hasPaper));
  for (const { id, value, lock, isText } of FIELDS) {
    const isOfPaper = lock === "companyWithPaper";
    setValueElement(`#${PAGE}_${id}`, isOfPaper && !hasPaper ? "" : customer[value]);
    const input = field(id);
    if (input && id !== "mobilePhone") input.disabled = isLocked(lock);
    if (isText) bindEvent(input, "input", () => keepNames(input));
  }
  setValueElement(`#${PAGE}_genderSelect`, customer.sex === "1" ? "1" : "0");
  offerTypes(customer, isCompany, hasPaper);
  const number = field("issuseNumber");
  if (number) number.disabled = isLocked("companyWithPaper");
}

/** What the customer has filled in under a field's name. */
export const typed = (id: string): string => String(getValueElement(`#${PAGE}_${id}`) ?? "");

/** What each kind of document is asked for as. */
const NUMBERS: Record<string, { placeholder: TextKey; digits?: boolean } | undefined> = {
  1: { placeholder: "holder.unique_value", digits: true },
  2: { placeholder: "holder.pass_port" },
  3: { placeholder: "holder.business_value" },
};

/** A document of another kind is offered only where the bank has nothing better on record. */
function offerTypes(customer: Identity, isCompany: boolean, hasPaper: boolean): void {
  const { uniqueId = "", uniqueIdName, uniqueValue } = customer;
  const isOwnOnly = isCompany ? hasPaper : !hasPaper && uniqueId !== "4";
  const offered = isOwnOnly ? [uniqueId] : ["1", "2"];
  const select = `#${PAGE}_loaidinhdanh`;
  const choose = (type: string) => {
    const { placeholder, digits } = NUMBERS[type] ?? { digits: true };
    const input = field("issuseNumber");
    if (!input) return;
    input.placeholder = placeholder ? getText(placeholder) : "";
    input.inputMode = digits ? "numeric" : "text";
    // A number belongs to its document
    input.value = isPaper(type) && type === uniqueId ? (uniqueValue ?? "") : "";
    bindEvent(input, "input", () => (digits ? keepOnly(input, /\d/) : keepNames(input)));
  };
  for (const list of find(select))
    list.replaceChildren(...offered.map((type) => new Option(isOwnOnly ? uniqueIdName : documentKind(type), type)));
  setValueElement(select, offered.includes(uniqueId) ? uniqueId : offered[0]);
  choose(typed("loaidinhdanh"));
  bindEvent(select, "change", () => choose(typed("loaidinhdanh")));
}

function keepOnly(input: HTMLInputElement | undefined, isAllowed: RegExp): void {
  const allowed = [...(input?.value.normalize("NFC") ?? "")].filter((sign) => isAllowed.test(removeUnicode(sign))).join("");
  if (input && input.value !== allowed) input.value = allowed;
}

/** Names and addresses: letters, Vietnamese ones too, digits, and the few signs that the bank's books take. */
const keepNames = (input?: HTMLInputElement) => keepOnly(input, /^[a-z\d \-_&/]$/i);

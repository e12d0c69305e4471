import { ownValue, removeAccents } from "../../core/values.ts";
import { find } from "../../screen/elements.ts";
import { readFieldForBank, writeValue } from "../../screen/fields/fields.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import type { Identity } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";

export const PAGE = "guiTKCoKyHanPage1";

/** Locks a field for all companies, or only for those with an identity card or passport on record. Nobody can change the phone number. */
type Lock = "company" | "companyWithPaper";

const FIELDS: { id: string; value: keyof Identity; lock?: Lock }[] = [
  { id: "customerName", value: "customerName", lock: "company" },
  { id: "issuseDate", value: "dateOfIssue", lock: "companyWithPaper" },
  { id: "issuseAddress", value: "placeOfIssue", lock: "companyWithPaper" },
  { id: "dob", value: "dateOfBirth" },
  { id: "email", value: "email" },
  { id: "address", value: "fullAddress", lock: "company" },
  { id: "mobilePhone", value: "mobilePhone" },
];

const field = (id: string) => find(`#${PAGE}_${id}`).find((el) => el instanceof HTMLInputElement) as HTMLInputElement | undefined;

/** True for an identity card or a passport. The form doesn't fill in number, date and place of any other document. */
const isCardOrPassport = (type?: string) => type === "1" || type === "2";

/** Fills the form on which a wallet customer registers with the bank. For a company, locks the fields that it can't change. */
export function fillRegistration(customer: Identity): void {
  const isCompany = customer.custTypeId !== "1";
  const hasCardOrPassport = isCardOrPassport(customer.uniqueId);
  const isLocked = (lock?: Lock) => isCompany && (lock === "company" || (lock === "companyWithPaper" && hasCardOrPassport));
  for (const { id, value, lock } of FIELDS) {
    const isOnDocument = lock === "companyWithPaper";
    writeValue(`#${PAGE}_${id}`, isOnDocument && !hasCardOrPassport ? "" : customer[value]);
    const input = field(id);
    if (input && id !== "mobilePhone") input.disabled = isLocked(lock);
  }
  writeValue(`#${PAGE}_genderSelect`, customer.sex === "1" ? "1" : "0");
  bindDocumentTypes(customer, isCompany, hasCardOrPassport);
  const number = field("issuseNumber");
  if (number) number.disabled = isLocked("companyWithPaper");
}

/** Returns a registration field's value as the bank takes it. `id` is the field's id without the page, such as "dob". */
export const readRegistrationField = (id: string): string => readFieldForBank(`#${PAGE}_${id}`);

const DIGITS = /\d/;
/** The characters that stay in the field for a passport's number. */
const PASSPORT_CHARACTERS = /^[a-z\d \-_&/]$/i;

const documentName = (type: string): string =>
  type === "1" ? say("Chứng minh nhân dân", "Identity card") : getText("common.passport_id");

/** Returns the label and the placeholder for a document's number. Without `allowed`, the number may have any characters. */
function documentNumberField(type: string): { label: string; placeholder: string; allowed?: RegExp } {
  const ofCard = say("Nhập số chứng minh thư", "Enter the ID card number");
  const numbers = {
    1: { label: say("Số chứng minh thư", "ID card number"), placeholder: ofCard, allowed: DIGITS },
    2: { label: say("Số hộ chiếu", "Passport number"), placeholder: getText("holder.pass_port"), allowed: PASSPORT_CHARACTERS },
    3: {
      label: say("Giấy phép kinh doanh", "Business licence"),
      placeholder: say("Nhập giấy phép kinh doanh", "Enter the business licence"),
    },
  };
  return ownValue(numbers, type) ?? { label: say("Số chứng minh nhân dân", "Identity card number"), placeholder: ofCard };
}

/** Fills the list of document types. Some customers can only keep the type on record, others choose an identity card or a passport. */
function bindDocumentTypes(customer: Identity, isCompany: boolean, hasCardOrPassport: boolean): void {
  const { uniqueId = "", uniqueIdName, uniqueValue } = customer;
  const isOwnOnly = isCompany ? hasCardOrPassport : !hasCardOrPassport && uniqueId !== "4";
  const offered = isOwnOnly ? [uniqueId] : ["1", "2"];
  const select = `#${PAGE}_loaidinhdanh`;
  const showDocumentType = (type: string) => {
    const { label, placeholder, allowed } = documentNumberField(type);
    const input = field("issuseNumber");
    if (!input) return;
    writeValue(`#${PAGE}_issuseNumberLabel`, label);
    input.placeholder = placeholder;
    input.inputMode = allowed === DIGITS ? "numeric" : "text";
    // The number on record belongs to one type only
    input.value = isCardOrPassport(type) && type === uniqueId ? (uniqueValue ?? "") : "";
    bindEvent(input, "input", () => allowed && removeOtherCharacters(input, allowed));
  };
  for (const list of find(select))
    list.replaceChildren(...offered.map((type) => new Option(isOwnOnly ? uniqueIdName : documentName(type), type)));
  writeValue(select, offered.includes(uniqueId) ? uniqueId : offered[0]);
  showDocumentType(readRegistrationField("loaidinhdanh"));
  bindEvent(select, "change", () => showDocumentType(readRegistrationField("loaidinhdanh")));
}

/** Removes all characters that don't match `allowed` from a field. Vietnamese letters are matched without their accents. */
function removeOtherCharacters(input: HTMLInputElement, allowed: RegExp): void {
  const text = [...input.value.normalize("NFC")].filter((character) => allowed.test(removeAccents(character))).join("");
  if (input.value !== text) input.value = text;
}

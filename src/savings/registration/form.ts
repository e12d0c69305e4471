import { entryOf, removeUnicode } from "../../core/values.ts";
import type { Identity } from "../../customer/file.ts";
import { find } from "../../screen/elements.ts";
import { setValueElement, textOn } from "../../screen/fields/fields.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";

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
    if (isText) bindEvent(input, "input", () => keepOnly(input, NAMES));
  }
  setValueElement(`#${PAGE}_genderSelect`, customer.sex === "1" ? "1" : "0");
  offerTypes(customer, isCompany, hasPaper);
  const number = field("issuseNumber");
  if (number) number.disabled = isLocked("companyWithPaper");
}

/** What the customer has filled in under a field's name. */
export const typed = (id: string): string => textOn(`#${PAGE}_${id}`);

const DIGITS = /\d/;
/** Names and addresses: letters, Vietnamese ones too, digits, and the few signs that the bank's books take. */
const NAMES = /^[a-z\d \-_&/]$/i;

const paperName = (type: string): string =>
  type === "1" ? say("Chứng minh nhân dân", "Identity card") : getText("common.passport_id");

/** What the number of each kind of document is asked for as, and the signs that it takes where it doesn't take all. */
function numberOf(type: string): { label: string; placeholder: string; allowed?: RegExp } {
  const ofCard = say("Nhập số chứng minh thư", "Enter the ID card number");
  const numbers = {
    1: { label: say("Số chứng minh thư", "ID card number"), placeholder: ofCard, allowed: DIGITS },
    2: { label: say("Số hộ chiếu", "Passport number"), placeholder: getText("holder.pass_port"), allowed: NAMES },
    3: {
      label: say("Giấy phép kinh doanh", "Business licence"),
      placeholder: say("Nhập giấy phép kinh doanh", "Enter the business licence"),
    },
  };
  return entryOf(numbers, type) ?? { label: say("Số chứng minh nhân dân", "Identity card number"), placeholder: ofCard };
}

/** A document of another kind is offered only where the bank has nothing better on record. */
function offerTypes(customer: Identity, isCompany: boolean, hasPaper: boolean): void {
  const { uniqueId = "", uniqueIdName, uniqueValue } = customer;
  const isOwnOnly = isCompany ? hasPaper : !hasPaper && uniqueId !== "4";
  const offered = isOwnOnly ? [uniqueId] : ["1", "2"];
  const select = `#${PAGE}_loaidinhdanh`;
  const choose = (type: string) => {
    const { label, placeholder, allowed } = numberOf(type);
    const input = field("issuseNumber");
    if (!input) return;
    setValueElement(`#${PAGE}_issuseNumberLabel`, label);
    input.placeholder = placeholder;
    input.inputMode = allowed === DIGITS ? "numeric" : "text";
    // A number belongs to its document
    input.value = isPaper(type) && type === uniqueId ? (uniqueValue ?? "") : "";
    bindEvent(input, "input", () => allowed && keepOnly(input, allowed));
  };
  for (const list of find(select))
    list.replaceChildren(...offered.map((type) => new Option(isOwnOnly ? uniqueIdName : paperName(type), type)));
  setValueElement(select, offered.includes(uniqueId) ? uniqueId : offered[0]);
  choose(typed("loaidinhdanh"));
  bindEvent(select, "change", () => choose(typed("loaidinhdanh")));
}

function keepOnly(input: HTMLInputElement | undefined, isAllowed: RegExp): void {
  const allowed = [...(input?.value.normalize("NFC") ?? "")].filter((sign) => isAllowed.test(removeUnicode(sign))).join("");
  if (input && input.value !== allowed) input.value = allowed;
}

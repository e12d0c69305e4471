/*
 * Registers a wallet customer with the bank and leads them on to a term deposit. Provinces are
 * fetched first, then branches, then the view is loaded and the form filled from the customer's
 * record. Each press of Continue reads the form afresh and stops at the first problem: a field,
 * then a photo, then the terms. Only a complete form is sent, as the order `createCIFBank`. Its
 * answer updates the customer file that the deposit's form is opened with.
 */
import { runOrder } from "../../backend/order.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { hasSpecialCharacter } from "../../core/checks.ts";
import { fetchBranches, fetchProvinces } from "../../customer/branches.ts";
import { makeCustomerFields } from "../../customer/customerFields.ts";
import type { CustomerFile } from "../../customer/customerFile.ts";
import { find } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { isTicked, termsProblem, tick } from "../../screen/fields/checkBoxes.ts";
import { clearElement, focusInput, writeValue } from "../../screen/fields/fields.ts";
import { blurTextField } from "../../screen/focus.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { clearHistory } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openTermDepositAfterRegistration } from "../opening/termDeposit.ts";
import { fillRegistration, PAGE, readRegistrationField } from "./form.ts";
import { makeRegistrationScreenFields, type Registration, type RegistrationScreenFields } from "./functions.ts";
import { bindPhotoFrames, PHOTO_FRAMES } from "./photos.ts";

const TERMS = "#checkbox_for_guitk";

/** Opens the form on which a wallet customer registers with the bank. Their `customerFile` has only what the wallet knows of them. */
export function openRegistration(customerFile: CustomerFile): void {
  const visit = startVisit(PAGE);
  // The request for branches carries the screen fields, which hold the list of provinces, so the
  // two fetches can't run side by side.
  fetchProvinces(visit, (provinces) => {
    const screenFields = makeRegistrationScreenFields(customerFile, provinces);
    fetchBranches(visit, screenFields, (branches) =>
      loadView("view/bank-service/register-cif", () => openForm(visit, customerFile, { ...screenFields, branches })),
    );
  });
}

function openForm(visit: Visit, customerFile: CustomerFile, screenFields: RegistrationScreenFields): void {
  const { customer, province, branchCode, listProvince, branches } = screenFields;
  // The province on record may match either an area code or a province, so both are compared. The
  // name found here is shown and also sent as `addressCity`. It is empty if nothing matches.
  const city = listProvince.find((item) => [item.areaCode, item.province].includes(province))?.provinceName ?? "";
  const branch = branches.find((item) => item.branchCode === branchCode)?.branchName;
  const place: Fact[] = [
    [say("Tỉnh/Thành phố", "Province"), city],
    [getText("common.branch_name"), branch],
  ];
  fillRegistration(customer);
  writeValue(`#${PAGE}_place`, factRows(place));
  clearElement(`#${PAGE}_errorMessage`);
  tick(TERMS, false);
  // Starts empty and is filled as photos are added, so the handler below sees the photos that are
  // there at the moment of the press.
  const photos = bindPhotoFrames(visit, customer);
  bindClick(`#${PAGE}_tiepTuc`, () => {
    // Some fields tidy their value when they lose the focus
    blurTextField();
    const entered = readForm(screenFields, city);
    // A frame without a message, here the second signature, is never missing. The others need a
    // new photo or one that the bank has.
    const missing = PHOTO_FRAMES.find((frame) => frame.missing && !photos.has(frame) && !customer[frame.stored]);
    if (!isComplete(entered)) return;
    if (missing) return popUp(missing.missing?.());
    const problem = termsProblem(TERMS, getText("open_saving.DKhoan"));
    if (problem) return popUp(problem);
    // A new photo of the back gives `encodedUniqueImageBack` with the photo, `choosecmt_sau: true`
    // and `updateImage: true`. Without new photos the list is empty, and the four flags stay false
    // as the form opened with them.
    const taken = [...photos].map(([{ encoded, chosen }, photo]) => ({ [encoded]: photo, [chosen]: true, updateImage: true }));
    const registration: Registration = Object.assign(entered, ...taken);
    runOrder("createCIFBank", registration, {
      done(answer) {
        // The customer must not register twice, by going back or because the deposit's form fails to open
        clearHistory();
        // The button is bound anew to this step, so that a further press opens the deposit's form
        // instead of sending the registration again.
        const goOn = () => openTermDepositAfterRegistration("D_SAVINGS_REGULAR", fileAfterRegistration(customerFile, answer));
        bindClick(`#${PAGE}_tiepTuc`, goOn);
        // Shown first, as the deposit's form may fail to open
        const success = say("Quý khách đã đăng ký thành công với Ngân hàng.", "You are registered with the Bank.");
        showPersistentNotice(success, { label: getText("common.continue"), handler: goOn });
      },
      whereToCheck: say(
        "Quý khách vui lòng mở lại mục Gửi tiết kiệm trước khi đăng ký lại.",
        "Please open the deposits again before you register once more.",
      ),
    });
  });
  changePage(PAGE);
}

function readForm(screenFields: RegistrationScreenFields, addressCity: string): Registration {
  // `birthDate` is sent as it was entered, `dob` with two digits for day and month: 5/9/1992
  // becomes 05/09/1992. The pattern matches lone digits only, so the year stays.
  const birthDate = readRegistrationField("dob");
  // Later entries win: what is entered replaces the opened fields of the same name, while
  // `customer` still holds the record as it was.
  return {
    ...makeCustomerFields(),
    ...screenFields,
    custId: user().customer.customerNo,
    customerName: readRegistrationField("customerName"),
    uniqueId: readRegistrationField("loaidinhdanh"),
    uniqueValue: readRegistrationField("issuseNumber"),
    issueDate: readRegistrationField("issuseDate"),
    issuePlace: readRegistrationField("issuseAddress"),
    birthDate,
    dob: birthDate.replace(/\b\d\b/g, "0$&"),
    gender: readRegistrationField("genderSelect"),
    email: readRegistrationField("email"),
    addressLine: readRegistrationField("address"),
    mobilePhone: readRegistrationField("mobilePhone"),
    addressCity,
    termConditionCreateCif: isTicked(TERMS),
  };
}

/** The required fields in the order of the page, with their messages in both languages. */
const REQUIRED: [part: keyof Registration, field: string, vi: string, en: string][] = [
  ["customerName", "customerName", "Quý khách vui lòng nhập tên khách hàng", "Please enter your name"],
  ["uniqueValue", "issuseNumber", "Quý khách vui lòng nhập số định danh", "Please enter the number of your document"],
  ["issueDate", "issuseDate", "Quý khách vui lòng chọn ngày cấp", "Please choose the date of issue"],
  ["issuePlace", "issuseAddress", "Quý khách vui lòng nhập nơi cấp", "Please enter the place of issue"],
  ["dob", "dob", "Quý khách vui lòng chọn ngày tháng năm sinh", "Please choose your date of birth"],
  ["addressLine", "address", "Quý khách vui lòng nhập địa chỉ hiện tại", "Please enter your address"],
  ["mobilePhone", "mobilePhone", "Quý khách vui lòng nhập số điện thoại", "Please enter your phone number"],
  ["placeId", "place", "Quý khách vui lòng chọn tỉnh/thành phố", "Please choose your province"],
  ["branchCode", "place", "Quý khách vui lòng chọn chi nhánh mở tiết kiệm", "Please choose your branch"],
];

/** True if all required fields are filled in and the document number is valid. Otherwise the customer is told the first problem. */
function isComplete(entered: Registration): boolean {
  const isWrong = (part: keyof Registration) => !entered[part] || (part === "uniqueValue" && hasSpecialCharacter(entered[part]));
  // The first wrong part in page order decides. With the number B12&34567 and no place of issue,
  // the number comes first and gets the pop-up. If nothing is wrong, the empty array leaves `part`
  // undefined.
  const [part, field, vi = "", en = ""] = REQUIRED.find(([item]) => isWrong(item)) ?? [];
  const isMissing = part && !entered[part];
  writeValue(`#${PAGE}_errorMessage`, isMissing ? say(vi, en) : "");
  if (isMissing && field) showProblemAt(field);
  else if (part) popUp(say("Quý khách nhập sai định dạng số định danh", "This document number is not valid"));
  return !part;
}

/** Shows the message below its field and scrolls there, as the page is longer than the screen. */
function showProblemAt(id: string): void {
  const [field] = find(`#${PAGE}_${id}`);
  const [message] = find(`#${PAGE}_errorMessage`);
  if (!field || !message) return;
  const block = field.closest(".field");
  // Appending moves the message element here from wherever an earlier problem had put it.
  if (block) block.append(message);
  else field.after(message);
  for (const change of ["input", "change"]) field.addEventListener(change, () => clearElement(message), { once: true });
  focusInput(field);
  message.scrollIntoView({ block: "nearest" });
}

/**
 * An empty branch code in the answer falls back to the file's. The name does so only if the answer
 * has none at all, not if it is empty. The old file isn't changed.
 */
function fileAfterRegistration(file: CustomerFile, { cifNo, branchCode, coreCustomer }: Partial<CustomerFile>): CustomerFile {
  const customer = { ...file.customer, customerName: coreCustomer?.cifFullName ?? file.customer?.customerName };
  return { ...file, cifExist: true, cifNo, branchCode: branchCode || file.branchCode, coreCustomer, customer };
}

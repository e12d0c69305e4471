import { runOrder } from "../../backend/order.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { hasSpecialCharacter } from "../../core/checks.ts";
import { makeCustomerFields } from "../../customer/asker.ts";
import { askBranches, askProvinces } from "../../customer/branches.ts";
import type { CustomerFile } from "../../customer/file.ts";
import { find } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { findTermsProblem, isTicked, tick } from "../../screen/fields/checkBoxes.ts";
import { clearElement, focus, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { forgetPages } from "../../screen/pages/history.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDepositForNewCustomer } from "../opening/termDeposit.ts";
import { fillRegistration, PAGE, readRegistrationField } from "./form.ts";
import { type FormState, initialFormState, type Registration } from "./functions.ts";
import { bindPhotoFrames, PHOTO_FRAMES } from "./photos.ts";

const TERMS = "#checkbox_for_guitk";

/** Opens the form with which a customer of the wallet registers with the bank. `file` is what the bank knows of them so far. */
export function openRegistration(file: CustomerFile): void {
  const visit = startVisit(PAGE);
  askProvinces(visit, (provinces) => {
    const initial = initialFormState(file, provinces);
    askBranches(visit, initial, (branches) =>
      loadPage("view/bank-service/register-cif", () => openForm(visit, file, { ...initial, branches })),
    );
  });
}

function openForm(visit: Visit, file: CustomerFile, initial: FormState): void {
  const { customer, province, branchCode, listProvince, branches } = initial;
  const city = listProvince.find((item) => [item.areaCode, item.province].includes(province))?.provinceName ?? "";
  const branch = branches.find((item) => item.branchCode === branchCode)?.branchName;
  const place: Fact[] = [
    [say("Tỉnh/Thành phố", "Province"), city],
    [getText("common.branch_name"), branch],
  ];
  fillRegistration(customer);
  setValueElement(`#${PAGE}_place`, factRows(place));
  clearElement(`#${PAGE}_errorMessage`);
  tick(TERMS, false);
  const photos = bindPhotoFrames(visit, customer);
  bindClick(`#${PAGE}_tiepTuc`, () => {
    const filled = readForm(initial, city);
    const missing = PHOTO_FRAMES.find((frame) => frame.missing && !photos.has(frame) && !customer[frame.stored]);
    if (!isComplete(filled)) return;
    if (missing) return popUp(missing.missing?.());
    const problem = findTermsProblem(TERMS, getText("open_saving.DKhoan"));
    if (problem) return popUp(problem);
    const taken = [...photos].map(([{ encoded, chosen }, photo]) => ({ [encoded]: photo, [chosen]: true, updateImage: true }));
    const sent: Registration = Object.assign(filled, ...taken);
    runOrder("createCIFBank", sent, {
      done(created) {
        // The customer must not register twice, by going back or because the deposit's form fails to open
        forgetPages();
        const goOn = () => openDepositForNewCustomer("D_SAVINGS_REGULAR", fileAfterRegistration(file, created));
        bindClick(`#${PAGE}_tiepTuc`, goOn);
        // Shown first, as the deposit's form may fail to open
        const done = say("Quý khách đã đăng ký thành công với Ngân hàng.", "You are registered with the Bank.");
        showPersistentNotice(done, { label: getText("common.continue"), handler: goOn });
      },
      whereToCheck: say(
        "Quý khách vui lòng mở lại mục Gửi tiết kiệm trước khi đăng ký lại.",
        "Please open the deposits again before you register once more.",
      ),
    });
  });
  changePage(PAGE);
}

function readForm(initial: FormState, addressCity: string): Registration {
  const birthDate = readRegistrationField("dob");
  return {
    ...makeCustomerFields(),
    ...initial,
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

/** True if all required fields are filled in and the document number is valid. Otherwise the customer reads the first problem. */
function isComplete(filled: Registration): boolean {
  const isWrong = (part: keyof Registration) => !filled[part] || (part === "uniqueValue" && hasSpecialCharacter(filled[part]));
  const [part, field, vi = "", en = ""] = REQUIRED.find(([item]) => isWrong(item)) ?? [];
  const isMissing = part && !filled[part];
  setValueElement(`#${PAGE}_errorMessage`, isMissing ? say(vi, en) : "");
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
  if (block) block.append(message);
  else field.after(message);
  for (const change of ["input", "change"]) field.addEventListener(change, () => clearElement(message), { once: true });
  focus(field);
  message.scrollIntoView({ block: "nearest" });
}

/** Returns the customer's file as it is after the registration. */
function fileAfterRegistration(file: CustomerFile, { cifNo, branchCode, coreCustomer }: Partial<CustomerFile>): CustomerFile {
  const customer = { ...file.customer, customerName: coreCustomer?.cifFullName ?? file.customer?.customerName };
  return { ...file, cifExist: true, cifNo, branchCode: branchCode || file.branchCode, coreCustomer, customer };
}

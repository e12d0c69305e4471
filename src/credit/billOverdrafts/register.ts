import { runOrder } from "../../backend/order.ts";
import { fillAndOpenReceipt } from "../../backend/result.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { isMobileNumber } from "../../core/checks.ts";
import { joinHtml, safe } from "../../core/markup.ts";
import { type Branch, fetchBranches, fetchProvinces, type Province } from "../../customer/branches.ts";
import { documentKindText } from "../../customer/codes.ts";
import { makeCustomerFields } from "../../customer/customerFields.ts";
import { pickProvince } from "../../native/pickers.ts";
import { find, findIn } from "../../screen/elements.ts";
import { readFieldForBank, writeValue } from "../../screen/fields/fields.ts";
import { blurTextField } from "../../screen/focus.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { goBackAtOnce } from "../../screen/pages/back.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { addToHistory } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { labelledDateFirst } from "../../screen/receipt.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { choicePrompt } from "../creditDetail.ts";
import { billKinds } from "./billKinds.ts";
import { type ApplicationScreenFields, type BillOverdraftApplication, makeApplicationScreenFields } from "./functions.ts";

const PAGE = "thauchitiendienpage1";
const BRANCHES = "timchinhanhPageEvn";
const DONE = "thauchitiendienthanhcong";

/** What the customer has chosen on the application form. What they type is read from its fields when they send it. */
interface ApplicationForm {
  visit: Visit;
  screenFields: ApplicationScreenFields;
  province?: Pick<Province, "provinceName" | "placeId">;
  /** The branches in the province. Undefined until they are loaded. */
  branches?: Branch[];
  branch?: Branch;
  /** The text in the field for the branch until one is chosen. */
  prompt: string;
  serviceType: BillOverdraftApplication["serviceType"];
}

/** Opens the form on which the customer applies for an overdraft that pays their electricity or water bills. */
export function openBillOverdraftForm(): void {
  const visit = startVisit(PAGE);
  const { customerNo, uniqueValue } = user().customer;
  loadView("view/bank-service/bill-overdraft-registration", () =>
    fetchProvinces(visit, (provinces) => {
      const screenFields = makeApplicationScreenFields(provinces, uniqueValue);
      const form: ApplicationForm = { visit, screenFields, prompt: chooseBranchText(), serviceType: "ALL" };
      visit.ask(
        "od_getCustomerAccount",
        { ...screenFields, customerNo },
        {
          done({ customerAccounts }) {
            const home = provinces.find(({ province }) => province && province === customerAccounts?.province);
            if (home) chooseProvince(form, home, () => showForm(form));
            else showForm(form);
          },
        },
      );
    }),
  );
}

/** Puts a province into the form, removes the chosen branch and loads the branches of that province. */
function chooseProvince(form: ApplicationForm, province: Province, done?: () => void): void {
  Object.assign(form, { province, branches: undefined, branch: undefined });
  write("listProvince", province.provinceName);
  showBranch(form);
  loadBranches(form, done);
}

/** Loads the branches of the chosen province. If there is only one, chooses it. */
function loadBranches(form: ApplicationForm, done?: () => void): void {
  const { placeId, provinceName } = form.province ?? {};
  fetchBranches(form.visit, { ...form.screenFields, placeId, provinceName, province: provinceName }, (branches) => {
    form.branches = branches;
    form.branch = branches.length === 1 ? branches[0] : undefined;
    showBranch(form);
    done?.();
  });
}

function showForm(form: ApplicationForm): void {
  const { customerName, uniqueValue, uniqueId, mobilePhone, fullAddress } = user().customer;
  for (const [field, known] of Object.entries({ customerName, issuseNumber: uniqueValue, mobilePhone })) {
    write(field, known);
    for (const input of find(`#${PAGE}_${field}`)) (input as HTMLInputElement).disabled = Boolean(known);
  }
  write("address", fullAddress);
  write("loaidinhdanh", documentKindText(uniqueId));
  if (!form.province) write("listProvince", choicePrompt(say("Chọn tỉnh/TP", "Choose a province")));
  showBranch(form);
  chooseBills(form, 0);
  changePage(PAGE);
  bindClick(`#${PAGE} .choose-province`, () =>
    pickProvince(
      form.visit.unlessLeft(({ placeId, name: provinceName }) => {
        if (placeId === String(form.province?.placeId)) return;
        form.prompt = say("Chọn chi nhánh", "Select a branch");
        chooseProvince(form, { placeId, provinceName });
      }),
    ),
  );
  bindClick(`#${PAGE} .choose-branch`, () => openBranchList(form));
  bindClick(`#${PAGE} .choose-bills`, () => {
    const items = billKinds().map(({ label }, value) => ({ label_item: label, value }));
    const now = billKinds().findIndex(({ serviceType }) => serviceType === form.serviceType);
    openPicker(`#${PAGE}_typeAll`, items, ({ value }) => chooseBills(form, value), now);
  });
  bindClick(`#${PAGE}_tiepTuc`, () => sendApplication(form));
}

function chooseBills(form: ApplicationForm, index: number): void {
  const { label, serviceType } = billKinds()[index] ?? {};
  form.serviceType = serviceType ?? "ALL";
  write("typeAll", label);
}

function openBranchList(form: ApplicationForm): void {
  const { province, branches } = form;
  if (!province) return popUp(say("Quý khách vui lòng chọn tỉnh/TP!", "Please choose a province!"));
  // The branches may have failed to load
  if (!branches) return loadBranches(form, () => openBranchList(form));
  if (branches.length === 0) {
    return popUp(say("Không có chi nhánh cho tỉnh/TP Quý khách vừa chọn!", "There is no branch in the province that you chose!"));
  }
  const rows = branches.map(({ branchName }) => safe`<li><button type="button">${branchName}</button></li>`);
  writeValue(`#${BRANCHES}_dsNH`, joinHtml(...rows));
  const buttons = findIn(BRANCHES, ".list button");
  bindClick(buttons, (button) => {
    form.branch = branches[buttons.indexOf(button)];
    showBranch(form);
    goBackAtOnce();
  });
  changePage(BRANCHES);
}

const chooseBranchText = () => getText("register.info_6a");
const showBranch = ({ branch, prompt }: ApplicationForm) => write("listBranch", branch?.branchName ?? choicePrompt(prompt));

/** Sends the application to the bank. If something is missing or wrong, tells the customer instead. */
function sendApplication({ screenFields, province, branches = [], branch, serviceType }: ApplicationForm): void {
  // The address field tidies its value when it loses the focus
  blurTextField();
  const read = (field: string) => readFieldForBank(`#${PAGE}_${field}`);
  const { customerNo, uniqueId } = user().customer;
  const [issuseNumber, mobilePhone] = [read("issuseNumber"), read("mobilePhone")];
  const [provinceName, branchCode] = [province?.provinceName ?? "", branch?.branchCode ?? ""];
  const application: BillOverdraftApplication = {
    ...makeCustomerFields(),
    ...screenFields,
    customerNo,
    customerName: read("customerName"),
    uniqueValue: issuseNumber,
    issuseNumber,
    uniqueId,
    mobile: mobilePhone,
    mobilePhone,
    address: read("address"),
    provinceName,
    province: provinceName,
    placeId: province?.placeId ?? "",
    regBranchCode: branchCode,
    branchCode,
    branchName: branch?.branchName ?? "",
    branches,
    serviceType,
  };
  const problem = applicationProblem(application);
  if (problem) return popUp(problem);
  runOrder("od_register", application, {
    done: () =>
      fillAndOpenReceipt(
        DONE,
        () => {
          writeValue(`#${DONE}_title`, billKinds().find((kind) => kind.serviceType === serviceType)?.successText);
        },
        { timeText: labelledDateFirst(), successSeen: letBackLeadToForm },
      ),
    // The list of overdrafts doesn't show a request that the branch hasn't granted yet
    whereToCheck: say(
      "Quý khách vui lòng hỏi chi nhánh đã chọn trước khi đăng ký lại.",
      "Please ask the branch that you chose before you register again.",
    ),
  });
}

/** Makes the back key lead from the receipt to the form, where the customer can apply for another overdraft. */
function letBackLeadToForm(): void {
  for (const page of [PAGE, DONE]) addToHistory(page);
}

function applicationProblem(application: BillOverdraftApplication): string | undefined {
  if (!application.customerName) return say("Quý khách vui lòng nhập tên khách hàng", "Please enter your name");
  if (!application.uniqueValue)
    return say("Quý khách vui lòng nhập số định danh", "Please enter the number of your identity document");
  if (!application.mobile) return say("Quý khách vui lòng nhập số điện thoại", "Please enter your phone number");
  if (!isMobileNumber(application.mobile)) {
    return say("Quý khách nhập số điện thoại không đúng định dạng!", "This phone number is not valid!");
  }
  if (!application.address) return say("Quý khách vui lòng nhập địa chỉ", "Please enter your address");
  if (!application.placeId) return say("Quý khách vui lòng chọn tỉnh/tp", "Please choose a province");
  if (!application.regBranchCode) return say("Quý khách vui lòng chọn chi nhánh", "Please choose a branch");
}

const write = (field: string, value: unknown) => writeValue(`#${PAGE}_${field}`, value);

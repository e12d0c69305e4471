import { formatPhoneNumber, hasMobilePrefix } from "../../core/checks.ts";
import { fillHtml, toSafeHtml } from "../../core/markup.ts";
import { format } from "../../core/values.ts";
import { maturityText } from "../../customer/depositTexts.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { pickContact } from "../../native/pickers.ts";
import { openInAppBrowser } from "../../native/screens.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { findIn, hide, showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { isTicked, termsProblem, tick } from "../../screen/fields/checkBoxes.ts";
import { clearElement, readAmountField, readFieldForBank, writeValue } from "../../screen/fields/fields.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import type { DepositForm } from "./depositForm.ts";

/** What the customer has entered on the form for a new deposit. */
export interface FormValues {
  amount: number;
  autoRollOver: string;
  rolloverType: string;
  /** "ON": the customer also gets a confirmation on paper. */
  followType: "ON" | "OFF";
  /** True if the customer has typed `email`. Otherwise `email` is the address that the bank has, or empty. */
  wantsMail: boolean;
  email: string;
  inviteCode: string;
}

/** The choices for the end of the term, in the order of the page: roll over principal and interest, the principal alone, or nothing. */
const ROLLOVERS = [
  { autoRollOver: "Y", rolloverType: "I" },
  { autoRollOver: "Y", rolloverType: "P" },
  { autoRollOver: "N", rolloverType: "" },
] as const;

/**
 * Writes the customer's details into the form for a new deposit. Clears the email address, and unticks the paper copy and the consent to
 * the conditions. All else that the customer has entered stays.
 */
export function resetDepositForm(form: DepositForm): void {
  const { product, customerFile } = form;
  const page = product.formPage;
  const { customerName, uniqueIdName, uniqueValue, email } = customerFile.customer ?? {};
  const facts: Fact[] = [
    [getText("bankService.savings.TermDeposit.pennivoaccountholdername"), customerName],
    [getText("common.unique_type"), uniqueIdName],
    [getText("common.unique_value2"), uniqueValue],
  ];
  setTitle(page, product.formTitle);
  writeValue(`#${page}_customer`, factRows(facts));
  tick(`#${page}_emailTitle1`, false);
  tick(`#${page}_nhangiaychungnhan`, false);
  tick(`#${page}_condition`, false);
  clearElement(`#${page}_inputEmail`);
  hide(`#${page}_inputEmail`);
  // An email address that the bank has is used as it is
  showIf(`#${page}_emailTitle`, !email);
  showRolloverChoices(form, 0);
}

/** Writes the label of the amount field on the form for a new deposit, with the smallest amount if the bank has named one. */
export function showMinimumAmount({ product, minimumAmount }: DepositForm): void {
  const label = getText("bankService.savings.TermDeposit.inputAmountPlacehoder");
  const labelWithMinimum = minimumAmount && fillHtml(toSafeHtml(getText("b.os.minAmount")), formatAmount(minimumAmount));
  writeValue(`#${product.formPage}_minimum`, labelWithMinimum || label);
}

/** Empties the fields for the amount and for the referrer's phone number on the form for a new deposit. */
export function clearAmountAndReferrer(pageId: string): void {
  clearElement(`#${pageId}_amount`);
  clearElement(`#${pageId}_userInviteCode`);
}

/** Shows the rollover options of a new deposit from index `first` on. Selects the customer's choice, or if that is hidden, `first`. */
export function showRolloverChoices({ product: { formPage: page }, rollover }: DepositForm, first: number): void {
  ROLLOVERS.forEach((_, i) => {
    showIf(`#${page}_taituc${i + 1}`, i >= first);
  });
  tick(rolloverInputs(page)[Math.max(first, rollover)], true);
  showMaturity(page);
}

/**
 * Binds a part of the form for a new deposit. The caller binds the rest, such as amount and term. Call it at each visit. `onContinue` runs
 * at a tap on Continue, and has to check the fields.
 */
export function bindDepositForm(form: DepositForm, onContinue: () => void): void {
  const { formPage: page, conditionsUrl } = form.product;
  const rollovers = rolloverInputs(page);
  bindEvent(rollovers, "change", () => {
    form.rollover = rollovers.findIndex(({ checked }) => checked);
    showMaturity(page);
  });
  bindEvent(`#${page}_emailTitle1`, "change", () => {
    showIf(`#${page}_inputEmail`, isTicked(`${page}_emailTitle1`));
  });
  bindClick(`#${page}_loadDanhBa1`, () => pickContact(({ phone }) => writeValue(`#${page}_userInviteCode`, phone)));
  bindClick(`#${page}_showTerms`, () =>
    openInAppBrowser({ url: conditionsUrl, title: say("Điều khoản sử dụng tiết kiệm Online", "Terms of online savings") }),
  );
  bindClick(`#${page}_tiepTuc`, onContinue);
}

/** Returns a new deposit's form values, or the message about the first mistake. `planProblem` is a message about the regular transfers. */
export function readDepositForm(
  { product, customerFile, minimumAmount }: DepositForm,
  source: ChosenSource,
  planProblem?: string,
): FormValues | string {
  const page = product.formPage;
  const amount = readAmountField(`#${page}_amount`);
  const wantsMail = isTicked(`${page}_emailTitle1`);
  const email = wantsMail ? readFieldForBank(`#${page}_inputEmail`) : (customerFile.customer?.email ?? "");
  const inviteCode = formatPhoneNumber(readFieldForBank(`#${page}_userInviteCode`));
  const problem =
    amountProblem(amount, minimumAmount) ||
    (amount > (source.availableBalance ?? 0) && getText("open_saving.TKNguonKoDuTien")) ||
    (wantsMail && !email && say("Quý khách vui lòng nhập địa chỉ email!", "Please enter your email address!")) ||
    termsProblem(`${page}_condition`, getText("open_saving.DKhoan")) ||
    planProblem ||
    (inviteCode &&
      !hasMobilePrefix(inviteCode) &&
      say("Quý khách nhập số điện thoại không đúng định dạng!", "This phone number is not valid!"));
  if (problem) return problem;
  const rollover = ROLLOVERS[rolloverInputs(page).findIndex(({ checked }) => checked)] ?? ROLLOVERS[0];
  const followType = isTicked(`${page}_nhangiaychungnhan`) ? "ON" : "OFF";
  return { amount, ...rollover, followType, wantsMail, email, inviteCode };
}

/** Returns the message if the amount of a new deposit is missing or below the minimum. */
export function amountProblem(amount: number, minimum = 0): string | undefined {
  if (!amount) return getText("open_saving.amountnull");
  if (amount < minimum) return format(getText("open_savings.minnativemoney"), formatAmount(minimum));
}

const rolloverInputs = (page: string) =>
  findIn(page, `[name="${page}_taituc"]`).filter((el) => el instanceof HTMLInputElement) as HTMLInputElement[];

function showMaturity(page: string): void {
  const chosen = rolloverInputs(page).findIndex(({ checked }) => checked);
  writeValue(`#${page}_hinhThucDaoHan`, maturityText(ROLLOVERS[chosen] ?? {}));
}

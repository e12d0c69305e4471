import { format, toArray } from "../../core/values.ts";
import { formatAmount, formatWithCurrency, readMoney } from "../../platform/widgets/money.ts";
import { find, hide, showIf } from "../../screen/elements.ts";
import { clearElement, readAmountField, readFieldForBank, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type ConfirmingForm, OTHER_AMOUNT } from "./form.ts";
import type { ConfirmingSettings } from "./functions.ts";

const CHOSEN_AMOUNT = "#authenTransPage_select_amount";
export const AMOUNT_FIELD = "#authenTransPage_amount";
const FEE_NOTE = "#authenTransPage_feeNote";

/** In ms, from the end of the typing to the check. A tap on Continue within this time cancels the check. */
const CHECK_DELAY = 100;

/** Shows from which amount payments need an OTP now. The customer can choose another, which `saveConfirmingSettings` saves. */
export function showThreshold(form: ConfirmingForm, { otpAmounts, otpAmountDefault }: ConfirmingSettings): void {
  const choices = toArray(otpAmounts).map(({ otpAmountName = "", otpAmountValue = "" }) => ({
    label_item: otpAmountName.replace("VNĐ", "đ"),
    value: String(otpAmountValue),
  }));
  const { otpAmountValue: current = "" } = otpAmountDefault || {};
  const found = choices.find(({ value }) => value === String(current) || readMoney(value) === (readMoney(current) ?? Number.NaN));
  const other = choices.find(({ value }) => value === OTHER_AMOUNT);
  writeValue(AMOUNT_FIELD, found ? "" : current);
  if (found) setThreshold(form, found.value, found.label_item);
  else setThreshold(form, OTHER_AMOUNT, other?.label_item ?? "");

  bindClick("#authenTransPage_chooseAmount", () =>
    openPicker(
      CHOSEN_AMOUNT,
      choices,
      ({ value, label_item }) => changeThreshold(form, value, label_item),
      form.threshold,
      say("Chọn số tiền", "Choose an amount"),
    ),
  );
  bindEvent(AMOUNT_FIELD, "change", () => {
    // The field also loses the focus when the customer leaves the page
    if (!isPageShown("authenTransactionPage")) return;
    clearTimeout(form.checkTimer);
    form.checkTimer = window.setTimeout(
      form.visit.unlessLeft(() => checkTypedAmount(form)),
      CHECK_DELAY,
    );
  });
  // The help icon is a picture without a name, in a text of the bank's
  for (const help of find("#authenTransPage_note")) help.ariaLabel = helpTitle();
  bindClick("#authenTransPage_note", explainThreshold);
}

/** Chooses the highest threshold that the bank allows. */
export const setHighestThreshold = (form: ConfirmingForm): void =>
  changeThreshold(form, String(form.maxAmount), `>${formatWithCurrency(form.maxAmount)}`);

/** Returns the chosen threshold in đồng, or undefined if the customer has yet to type it. */
export const readThreshold = ({ threshold }: ConfirmingForm): string | undefined =>
  (threshold === OTHER_AMOUNT ? readFieldForBank(AMOUNT_FIELD) : threshold) || undefined;

function setThreshold(form: ConfirmingForm, value: string, label: string): void {
  form.threshold = value;
  writeValue(CHOSEN_AMOUNT, label);
  showIf("authenTransPage_amount_block", value === OTHER_AMOUNT);
  showIf("authenTransPage_belowNote", value !== "0");
}

function changeThreshold(form: ConfirmingForm, value: string, label: string): void {
  setThreshold(form, value, label);
  if (value === OTHER_AMOUNT) clearElement(AMOUNT_FIELD);
  if (value === OTHER_AMOUNT || value === "0") hide(FEE_NOTE);
  else showFeeNote(value);
}

function checkTypedAmount({ threshold, maxAmount }: ConfirmingForm): void {
  // The customer may have switched off the soft token since, which chooses another amount
  if (threshold !== OTHER_AMOUNT) return;
  const amount = readAmountField(AMOUNT_FIELD);
  if (amount <= maxAmount) return showFeeNote(amount);
  popUp(format(getText("au.popup.checkAmount"), formatAmount(maxAmount)));
  clearElement(AMOUNT_FIELD);
}

/** Shows the note on what an OTP costs from this amount on, if the bank has sent one. */
function showFeeNote(amount: number | string): void {
  writeValue("#otp-fee-trans", formatAmount(amount));
  for (const note of find(FEE_NOTE)) note.hidden = !note.textContent;
}

const helpTitle = () => say("Số tiền áp dụng mã xác thực OTP", "Amount from which an OTP is asked for");

const explainThreshold = () =>
  popUp(
    say(
      "Các giao dịch có số tiền nhỏ hơn số tiền này sẽ được xác thực thành mật khẩu/sinh trắc học.",
      "Payments below this amount are confirmed by password or biometrics.",
    ),
    { title: helpTitle() },
  );

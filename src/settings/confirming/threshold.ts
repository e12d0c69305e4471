import { format, toArrayObject } from "../../core/values.ts";
import { formatAmount, money, readMoney } from "../../platform/widgets/money.ts";
import { find, hide, showIf } from "../../screen/elements.ts";
import { clearElement, readAmountField, readFieldForBank, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type ConfirmingChoice, OTHER_AMOUNT } from "./chosen.ts";
import type { ConfirmingSettings } from "./functions.ts";

const CHOSEN_AMOUNT = "#authenTransPage_select_amount";
export const AMOUNT_FIELD = "#authenTransPage_amount";
const FEE_NOTE = "#authenTransPage_feeNote";

/** In ms. A tap on Continue also ends the typing, and cancels the check if it comes within this time. */
const CHECK_DELAY = 100;

/** Shows from which amount on payments need an OTP, and lets the customer choose another. */
export function showThreshold(chosen: ConfirmingChoice, { otpAmounts, otpAmountDefault }: ConfirmingSettings): void {
  const choices = toArrayObject(otpAmounts).map(({ otpAmountName = "", otpAmountValue = "" }) => ({
    label_item: otpAmountName.replace("VNĐ", "đ"),
    value: String(otpAmountValue),
  }));
  const { otpAmountValue: now = "" } = otpAmountDefault || {};
  const listed = choices.find(({ value }) => value === String(now) || readMoney(value) === (readMoney(now) ?? Number.NaN));
  const other = choices.find(({ value }) => value === OTHER_AMOUNT);
  setValueElement(AMOUNT_FIELD, listed ? "" : now);
  if (listed) setThreshold(chosen, listed.value, listed.label_item);
  else setThreshold(chosen, OTHER_AMOUNT, other?.label_item ?? "");

  bindClick("#authenTransPage_chooseAmount", () =>
    pickItem(
      CHOSEN_AMOUNT,
      choices,
      ({ value, label_item }) => changeThreshold(chosen, value, label_item),
      chosen.threshold,
      say("Chọn số tiền", "Choose an amount"),
    ),
  );
  bindEvent(AMOUNT_FIELD, "change", () => {
    // The field also loses the focus when the customer leaves the page
    if (!isPageShown("authenTransactionPage")) return;
    clearTimeout(chosen.check);
    chosen.check = window.setTimeout(
      chosen.visit.here(() => checkTypedAmount(chosen)),
      CHECK_DELAY,
    );
  });
  // The help icon is a picture without a name, in a text of the bank's
  for (const help of find("#authenTransPage_note")) help.ariaLabel = helpTitle();
  bindClick("#authenTransPage_note", explainThreshold);
}

/** Sets the highest threshold that the bank allows. It applies when the customer has chosen none. */
export const setHighestThreshold = (chosen: ConfirmingChoice): void =>
  setThreshold(chosen, String(chosen.most), `>${money(chosen.most)}`);

/** Returns the chosen threshold in đồng, or undefined if the customer has yet to type it. */
export const readThreshold = ({ threshold }: ConfirmingChoice): string | undefined =>
  (threshold === OTHER_AMOUNT ? readFieldForBank(AMOUNT_FIELD) : threshold) || undefined;

function setThreshold(chosen: ConfirmingChoice, value: string, label: string): void {
  chosen.threshold = value;
  setValueElement(CHOSEN_AMOUNT, label);
  showIf("authenTransPage_amount_block", value === OTHER_AMOUNT);
  showIf("authenTransPage_belowNote", value !== "0");
}

function changeThreshold(chosen: ConfirmingChoice, value: string, label: string): void {
  setThreshold(chosen, value, label);
  if (value === OTHER_AMOUNT) clearElement(AMOUNT_FIELD);
  if (value === OTHER_AMOUNT || value === "0") hide(FEE_NOTE);
  else showFeeNote(value);
}

function checkTypedAmount({ most }: ConfirmingChoice): void {
  const amount = readAmountField(AMOUNT_FIELD);
  if (amount <= most) return showFeeNote(amount);
  popUp(format(getText("au.popup.checkAmount"), formatAmount(most)));
  clearElement(AMOUNT_FIELD);
}

/** Shows the note on what an OTP costs from this amount on, if the bank has sent one. */
function showFeeNote(amount: number | string): void {
  setValueElement("#otp-fee-trans", formatAmount(amount));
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

import { format, toArrayObject } from "../../core/values.ts";
import { money, plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { find, hide, showIf } from "../../screen/elements.ts";
import { amountOn, clearElement, setValueElement, textOn } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { isPageShown } from "../../screen/place/currentPage.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Chosen, OTHER } from "./chosen.ts";
import type { ConfirmingSettings } from "./functions.ts";

const SHOWN = "#authenTransPage_select_amount";
export const TYPED = "#authenTransPage_amount";
const FEE_NOTE = "#authenTransPage_feeNote";

/** The tap on Continue ends the typing as well: the check waits so long for it. */
const A_MOMENT = 100;

/** Shows from which amount on a code is asked for, and offers others. */
export function offerThresholds(chosen: Chosen, { otpAmounts, otpAmountDefault }: ConfirmingSettings): void {
  const choices = toArrayObject(otpAmounts).map(({ otpAmountName = "", otpAmountValue = "" }) => ({
    label_item: otpAmountName.replace("VNĐ", "đ"),
    value: String(otpAmountValue),
  }));
  const { otpAmountValue: now = "" } = otpAmountDefault || {};
  const listed = choices.find(({ value }) => value === String(now) || readMoney(value) === (readMoney(now) ?? Number.NaN));
  const other = choices.find(({ value }) => value === OTHER);
  setValueElement(TYPED, listed ? "" : now);
  if (listed) choose(chosen, listed.value, listed.label_item);
  else choose(chosen, OTHER, other?.label_item ?? "");

  bindClick("#authenTransPage_chooseAmount", () =>
    pickItem(
      SHOWN,
      choices,
      ({ value, label_item }) => change(chosen, value, label_item),
      chosen.threshold,
      say("Chọn số tiền", "Choose an amount"),
    ),
  );
  bindEvent(TYPED, "change", () => {
    // Whoever leaves the page leaves its field, too
    if (!isPageShown("authenTransactionPage")) return;
    clearTimeout(chosen.check);
    chosen.check = window.setTimeout(
      chosen.visit.here(() => checkTyped(chosen)),
      A_MOMENT,
    );
  });
  // It stands in a text of the bank's, as a picture without a name
  for (const help of find("#authenTransPage_note")) help.ariaLabel = helpTitle();
  bindClick("#authenTransPage_note", explain);
}

/** What the bank holds to when the customer has chosen nothing else. */
export const chooseMost = (chosen: Chosen): void => choose(chosen, String(chosen.most), `>${money(chosen.most)}`);

/** In đồng; nothing while the customer has yet to type it. */
export const thresholdOf = ({ threshold }: Chosen): string | undefined =>
  (threshold === OTHER ? textOn(TYPED) : threshold) || undefined;

function choose(chosen: Chosen, value: string, label: string): void {
  chosen.threshold = value;
  setValueElement(SHOWN, label);
  showIf("authenTransPage_amount_block", value === OTHER);
  showIf("authenTransPage_belowNote", value !== "0");
}

function change(chosen: Chosen, value: string, label: string): void {
  choose(chosen, value, label);
  if (value === OTHER) clearElement(TYPED);
  if (value === OTHER || value === "0") hide(FEE_NOTE);
  else showFeeFrom(value);
}

function checkTyped({ most }: Chosen): void {
  const amount = amountOn(TYPED);
  if (amount <= most) return showFeeFrom(amount);
  popUp(format(getText("au.popup.checkAmount"), plainMoney(most)));
  clearElement(TYPED);
}

/** What a code costs, if the bank has said so. */
function showFeeFrom(amount: number | string): void {
  setValueElement("#otp-fee-trans", plainMoney(amount));
  for (const note of find(FEE_NOTE)) note.hidden = !note.textContent;
}

const helpTitle = () => say("Số tiền áp dụng mã xác thực OTP", "Amount from which an OTP is asked for");

const explain = () =>
  popUp(
    say(
      "Các giao dịch có số tiền nhỏ hơn số tiền này sẽ được xác thực thành mật khẩu/sinh trắc học.",
      "Payments below this amount are confirmed by password or biometrics.",
    ),
    { title: helpTitle() },
  );

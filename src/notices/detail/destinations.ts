import { restoreBankValues } from "../../core/answer.ts";
import { isObject, ownValue, tryParseJSON } from "../../core/values.ts";
import { isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Notice } from "../functions.ts";
import { openGift } from "../gift.ts";
import { openPublishedScreen, openWalletTopUp } from "../otherScreens.ts";
import { openRemindedBill, reminderStep } from "../reminder.ts";
import { openDepositLoanDetails, openFailureDetails, openTransactionDetails } from "./transaction.ts";

/** What the customer can open from a notice. */
export interface Destination {
  /** The label of the button on the notice's page. Without a label there is no such page, and `go` runs at once. */
  label?: string;
  go(): void;
}

/** Returns what the customer can open from a notice, or undefined if there is only its text to read. */
export const destinationOf = (notice: Notice): Destination | undefined => ownValue(BY_TYPE, notice.type)?.(notice);

/** By the notice's `type`. Promotions (2), rewards (6) and requests for automatic payment (10) have no screen yet. */
const BY_TYPE: Record<string, (notice: Notice) => Destination | undefined> = {
  0: (notice) => (notice.productCategoryCode ? detailsIfKnown(notice) : undefined),
  1: detailsIfKnown,
  5: bankOperation,
  7: giftOrThanks,
  8(notice) {
    const { productCode, inputValue, ...reminder } = readGoValue(notice);
    const pay = () => openRemindedBill(String(productCode ?? ""), String(inputValue ?? ""));
    return forReminder(reminder, { label: getText("common.pay"), go: pay });
  },
  9: (notice) => forReminder(readGoValue(notice), transactionDetails(notice)),
  11: detailsIfKnown,
  12: (notice) => ({
    go() {
      const sentNotice = restoreBankValues(notice);
      if (isIOS()) callNative("AppPlugin", "showAlertLucky", [{ goValue: sentNotice.goValue }]);
      else callNative("RotationLuckPlugin", "open", [sentNotice]);
    },
  }),
  13: giftOrThanks,
  14: ({ goValue, productId }) => ({ go: () => openFailureDetails(String(goValue ?? ""), productId) }),
  15: ({ transId = "", productCode, productId }) => ({
    go: () => openDepositLoanDetails(transId, productCode, productId),
  }),
};

const transactionDetails = (notice: Notice): Destination => ({
  label: getText("alert.btn_detail"),
  go: () => openTransaction(notice),
});

function openTransaction({ transId = "", productCode, productId, productCategoryCode }: Notice): void {
  openTransactionDetails(transId, productCode, productId, productCategoryCode, "", "", "STICKY");
}

function detailsIfKnown(notice: Notice): Destination | undefined {
  return notice.transId ? transactionDetails(notice) : undefined;
}

function giftOrThanks(notice: Notice): Destination {
  return { go: () => openGift(notice.transId, notice.productCode, notice) };
}

/** How `goValue` begins if the notice is about a transaction with a deposit, a loan or an overdraft. */
const OPERATIONS = [
  ...["TRANSFER_OVD", "OPEN_OVD", "WITHDRAWAL_OVD", "EXTENDS_OVD", "AUTO_CLOSE_OVD", "MANUAL_CLOSE_OVD", "PAY_OVER_DRAFT_TD"],
  ...["WITHDRAWAL_LOAN", "REDEEM_LOAN", "PAYMENT_LOAN"],
  ...["SAVINGS_REDEEM", "INTEREST_SAVINGS", "TOPUP_SAVINGS_PART", "CREATE_SAVINGS"],
];

/** Returns what the customer can open from a notice about deposits, loans or overdrafts. */
function bankOperation(notice: Notice): Destination | undefined {
  const about = String(notice.goValue ?? "");
  if (about === "CIF") {
    const go = () => openPublishedScreen("SavingsOBJ.startPage", [{ categoryCode: "D_SAVINGS_REGULAR" }]);
    return { label: getText("alert.btn_detail"), go };
  }
  if (about === "CIF_RC" || about === "REMIND_REDEEM_LOAN") {
    return { label: say("Nạp tiền ngay", "Top up now"), go: openWalletTopUp };
  }
  if (about === "CREATE_SAVINGS_ERROR") return transactionDetails(notice);
  if (OPERATIONS.some((operation) => about.startsWith(operation))) return { go: () => openTransaction(notice) };
}

/** Returns what a reminder's button opens: the screen for topping up the wallet, or `act`. Returns undefined if there is no button. */
function forReminder(reminder: Record<string, unknown>, act: Destination): Destination | undefined {
  const step = reminderStep(reminder);
  if (step === "deposit") return { label: say("Nạp tiền", "Top up"), go: openWalletTopUp };
  return step && act;
}

const readGoValue = ({ goValue }: Notice): Record<string, unknown> => {
  const values = isObject(goValue) ? goValue : tryParseJSON(goValue);
  return isObject(values) ? values : {};
};

import { startVisit, type Visit } from "../../backend/visit.ts";
import { join, safe, toSafeHtml } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { readPayableAmount } from "../../platform/widgets/money.ts";
import { find, showIf } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText } from "../../texts/texts.ts";
import { confirmChange } from "./change.ts";
import type { ConfirmingChoice } from "./chosen.ts";
import type { ConfirmingSettings } from "./functions.ts";
import { showMethods } from "./methods.ts";
import { showThreshold } from "./threshold.ts";

const PAGE = "authenTransactionPage";

/** Opens the page on which the customer chooses how payments are confirmed, and from which amount on they need an OTP. */
export function openConfirmingSettings(service?: Service): void {
  const visit = startVisit(PAGE);
  const categoryCode = service?.categoryCode || "";
  loadPage("view/authen/authen-trans", () =>
    visit.ask(
      "getVerifyTransInfo",
      { header: { categoryCode } },
      { done: (settings) => showSettings(visit, categoryCode, settings, service?.note) },
    ),
  );
}

function showSettings(visit: Visit, categoryCode: string, settings: ConfirmingSettings, note = ""): void {
  const { verifyTransApp: inForce = "", maxOtpAmount, softOtpStatus = "", productFeeMsg = "", productFeeNames } = settings;
  const { otpAmountValue: before } = settings.otpAmountDefault || {};
  const most = readPayableAmount(maxOtpAmount);
  if (most === undefined) return popUp(getText("mes.service_error"));
  const chosen: ConfirmingChoice = { visit, categoryCode, inForce, threshold: "", before, most, softToken: softOtpStatus };

  setValueElement("#authenTransPage_phoneDefault", user().phone);
  setValueElement("#authenTransPage_feeNote", toSafeHtml(productFeeMsg, { ids: ["otp-fee-trans"] }));
  showIf("authenTransPage_feeNote", productFeeMsg);
  const fees = toArrayObject(productFeeNames);
  setValueElement("#authenTransPage_feeNames", join(...fees.map((name) => safe`<li>${name}</li>`)));
  for (const list of find("authenTransPage_fees")) {
    list.hidden = fees.length === 0;
    list.setAttribute("open", "");
  }
  setValueElement("#authenTransPage_ownNote", toSafeHtml(note));
  showIf("authenTransPage_ownNote", note);
  showIf("authenTransPage_usualNote", !note);

  showThreshold(chosen, settings);
  showMethods(chosen);
  bindClick("#authenTransPage_continue", () => confirmChange(chosen));
  changePage(PAGE);
}

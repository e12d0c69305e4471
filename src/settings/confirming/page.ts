import { startVisit, type Visit } from "../../backend/visit.ts";
import { joinHtml, safe, toSafeHtml } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { readPayableAmount } from "../../platform/widgets/money.ts";
import { find, showIf } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText } from "../../texts/texts.ts";
import { saveConfirmingSettings } from "./change.ts";
import type { ConfirmingForm } from "./form.ts";
import type { ConfirmingSettings } from "./functions.ts";
import { showMethods } from "./methods.ts";
import { showThreshold } from "./threshold.ts";

const PAGE = "authenTransactionPage";

/** Opens the page to choose how OTPs come and from which amount payments need one. `service.note` replaces the page's usual note. */
export function openConfirmingSettings(service?: Service): void {
  const visit = startVisit(PAGE);
  const categoryCode = service?.categoryCode || "";
  loadView("view/authen/authen-trans", () =>
    visit.ask(
      "getVerifyTransInfo",
      { header: { categoryCode } },
      { done: (settings) => showSettings(visit, categoryCode, settings, service?.note) },
    ),
  );
}

function showSettings(visit: Visit, categoryCode: string, settings: ConfirmingSettings, note = ""): void {
  const { verifyTransApp: currentMethod = "", maxOtpAmount, softOtpStatus = "", productFeeMsg = "", productFeeNames } = settings;
  const { otpAmountValue: currentThreshold } = settings.otpAmountDefault || {};
  const maxAmount = readPayableAmount(maxOtpAmount);
  if (maxAmount === undefined) return popUp(getText("mes.service_error"));
  const form: ConfirmingForm = { visit, categoryCode, currentMethod, threshold: "", currentThreshold, maxAmount, softOtpStatus };

  writeValue("#authenTransPage_phoneDefault", user().phone);
  writeValue("#authenTransPage_feeNote", toSafeHtml(productFeeMsg, { ids: ["otp-fee-trans"] }));
  showIf("authenTransPage_feeNote", productFeeMsg);
  const fees = toArray(productFeeNames);
  writeValue("#authenTransPage_feeNames", joinHtml(...fees.map((name) => safe`<li>${name}</li>`)));
  for (const list of find("authenTransPage_fees")) {
    list.hidden = fees.length === 0;
    list.setAttribute("open", "");
  }
  writeValue("#authenTransPage_ownNote", toSafeHtml(note));
  showIf("authenTransPage_ownNote", note);
  showIf("authenTransPage_usualNote", !note);

  showThreshold(form, settings);
  showMethods(form);
  bindClick("#authenTransPage_continue", () => saveConfirmingSettings(form));
  changePage(PAGE);
}

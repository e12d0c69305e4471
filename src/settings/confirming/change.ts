import { runTransaction } from "../../backend/transaction.ts";
import { fillHtml, joinHtml, type SafeHtml, safe, toSafeHtml } from "../../core/markup.ts";
import { format, isEmptyText } from "../../core/values.ts";
import { isIOS } from "../../native/device.ts";
import { formatWithCurrency, readMoney } from "../../platform/widgets/money.ts";
import { focusInput, writeValue } from "../../screen/fields/fields.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { openFormattedDialog } from "../../screen/layers/formattedDialog.ts";
import { updateUser, user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import type { ConfirmingForm } from "./form.ts";
import type { ConfirmingMethod } from "./functions.ts";
import { resetSwitches } from "./methods.ts";
import { AMOUNT_FIELD, readThreshold } from "./threshold.ts";

/** The settings that the customer is asked about and the bank then saves. */
interface Change {
  categoryCode: string;
  method: ConfirmingMethod;
  amount: string;
}

/**
 * Asks the customer whether they are sure, and for an OTP. Then saves how payments are confirmed and from which amount. If nothing has
 * changed or the amount is missing, only shows a message.
 */
export function saveConfirmingSettings(form: ConfirmingForm): void {
  clearTimeout(form.checkTimer);
  const amount = readThreshold(form);
  if (amount === undefined) return popUp(getText("auto_payment.importAmountNull"), { handler: () => focusInput(AMOUNT_FIELD) });
  const { categoryCode, method = "S" } = form;
  // `otpThreshold` lacks a change whose answer was lost, or that was made elsewhere
  const isSame = [form.currentThreshold, user().otpThreshold].every((current) => readMoney(current) === readMoney(amount));
  if (form.currentMethod === method && isSame) return popUp(getText("au.notChangeAuthen"));
  const change = { categoryCode, method, amount };
  openChangeQuestion(
    makeQuestion(change),
    () => sendChange(change),
    () => resetSwitches(form),
  );
}

function makeQuestion({ method, amount }: Change): SafeHtml {
  const smaller = readMoney(amount) === 0 ? "" : say("Giao dịch nhỏ hơn không cần mã OTP.", "Smaller payments need no OTP.");
  if (method === "O") {
    const question = say(
      "<p>Quý khách có chắc chắn muốn áp dụng phương thức xác thực qua QVB OTP với số tiền &gt; {0} không? {1}</p>",
      "<p>Are you sure you want to confirm payments above {0} by QVB OTP? {1}</p>",
    );
    return fillHtml(toSafeHtml(question), formatWithCurrency(amount), smaller);
  }
  const question = say(
    "<p><b>Lựa chọn hình thức xác minh số điện thoại</b></p><p>Quý khách có chắc chắn muốn áp dụng hình thức xác thực giao dịch qua <b>số điện thoại với số tiền &gt;= {0}</b></p><p>Lưu ý: Hệ thống gửi một mã xác nhận OTP gồm 6 ký tự tới {1} <b>{2}</b> để xác nhận yêu cầu thay đổi hình thức xác thực giao dịch của Quý khách.</p>",
    "<p><b>Choose verification by phone number</b></p><p>Are you sure you want to confirm payments by <b>phone number for amounts &gt;= {0}</b></p><p>Note: An OTP of 6 characters is sent to the {1} <b>{2}</b> to confirm your request to change how you confirm payments.</p>",
  );
  const { confirmationMethod, phone, email } = user();
  const sentTo =
    confirmationMethod === "O" ? [say("email", "email address"), email] : [say("số điện thoại", "phone number"), phone];
  return safe`${fillHtml(toSafeHtml(question), formatWithCurrency(amount), ...sentTo)}${smaller && safe`<p>${smaller}</p>`}`;
}

/** Opens the question about a change. On iOS the page shows it, as native's dialogs there have no formatting. */
function openChangeQuestion(question: SafeHtml, onAgreed: () => void, onClosed: () => void): void {
  const labels = { label1: getText("common.close"), label2: getText("common.confirm") };
  if (isIOS()) openFormattedDialog(question, { ...labels, btnCount: 2 }, onClosed, onAgreed);
  else confirm(question.html, { label: labels.label2, labelClose: labels.label1, handler: onAgreed, handlerClose: onClosed });
}

function sendChange(change: Change): void {
  runTransaction(change, {
    initiate: "changeVerifyTrans",
    makeRequest: ({ categoryCode, method, amount }) => ({
      header: { categoryCode },
      verifyTrans: method,
      verifyTransAmount: amount,
    }),
    summary: () => ({ title: say("Thay đổi phương thức xác thực", "A change of how you confirm payments") }),
    // Unless the bank says otherwise, this change needs an OTP by text message
    otpStep: ({ otpStatus, transId, otpId }) => ({
      authType: isEmptyText(otpStatus) ? "2" : otpStatus,
      transId,
      hiddenTransId: otpId,
    }),
    commit: "confirmVerifyTrans",
    makeCommit: ({ otp }, { categoryCode }, { otpId }) => ({ header: { categoryCode }, otp, otpId }),
    whereToCheck: say(
      "Quý khách vui lòng xem lại phương thức xác thực trước khi thay đổi lại.",
      "Please look at how you confirm payments before you change it again.",
    ),
    receiptPage: "authenTransSuccess",
    fillReceipt({ verifyTrans = "", verifyTransAmount = "" }) {
      updateUser({ otpThreshold: String(verifyTransAmount) });
      writeValue(
        "#authenTransSuccess_notiSuccess",
        joinHtml(thresholdText(verifyTransAmount), safe`${safetyAdvice(verifyTrans)}`),
      );
    },
  });
}

/** Returns the text on which payments need an OTP from now on. Empty if the bank hasn't confirmed an amount. */
function thresholdText(from: unknown): SafeHtml {
  const amount = readMoney(from);
  if (amount === undefined) return safe``;
  const every = say("Mọi giao dịch đều cần mã OTP.", "Every payment needs an OTP.");
  const some = say("Giao dịch dưới {0} không cần mã OTP.", "Payments below {0} need no OTP.");
  return safe`<p>${amount === 0 ? every : format(some, formatWithCurrency(amount))}</p>`;
}

function safetyAdvice(method: string): SafeHtml | string {
  if (method === "D") return getText("au.authenDevice");
  if (method === "O") {
    return toSafeHtml(
      say(
        "<p>Sử dụng QVB OTP để xác thực giao dịch trên Moravo nhằm đảm bảo an toàn, tiện lợi.</p><p>Quý khách tuyệt đối không chia sẻ thông tin <b>Tên truy cập</b> và <b>Mật khẩu</b> đăng nhập ứng dụng QVB OTP với bất kỳ ai.</p>",
        "<p>QVB OTP confirms your payments on Moravo safely and easily.</p><p>Never share the <b>user name</b> and <b>password</b> of your QVB OTP app with anybody.</p>",
      ),
    );
  }
  if (method !== "S") return "";
  const advice = say(
    "<p>Quý khách đã đăng ký nhận mã xác thực OTP qua số điện thoại {0}.</p><p>Vui lòng <b>KHÔNG CUNG CẤP MÃ XÁC THỰC OTP</b> cho bất kỳ ai và bằng bất cứ hình thức nào để tránh rủi ro <b>MẤT TIỀN.</b></p>",
    "<p>Your OTPs will be sent to {0}.</p><p>Please <b>do not give an OTP</b> to anybody, in any way: you could <b>lose your money</b>.</p>",
  );
  return fillHtml(toSafeHtml(advice), user().phone.replace(/^(.{3}).{1,4}/, "$1****"));
}

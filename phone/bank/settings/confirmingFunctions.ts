import { readPayableAmount } from "../../../src/platform/widgets/money.ts";
import { checkFields } from "../checks.ts";
import { type Handlers, Refusal } from "../context.ts";
import { commit, openTransaction } from "../transactions.ts";
import { confirmingRecordOf, SMS_OTP_FROM } from "./confirming.ts";

const CHOICES = [500_000, 1_000_000, 2_000_000, SMS_OTP_FROM];

/** The bank's functions for how payments are confirmed. */
export const confirming: Handlers<"getVerifyTransInfo" | "changeVerifyTrans" | "confirmVerifyTrans"> = {
  getVerifyTransInfo(_, { store, say }) {
    const { method, from, softToken } = confirmingRecordOf(store);
    // OTPs are free for customers who have only the wallet
    const hasFees = Boolean(store.customer.bankAccount);
    const label = (amount: number) => `${amount.toLocaleString("en")} ${say("VNĐ", "d")}`;
    return {
      verifyTransApp: method === "D" ? "" : method,
      maxOtpAmount: String(SMS_OTP_FROM),
      softOtpStatus: softToken,
      otpAmounts: [
        { otpAmountName: say("Mọi giao dịch", "All payments"), otpAmountValue: "0" },
        ...CHOICES.map((amount) => ({ otpAmountName: label(amount), otpAmountValue: String(amount) })),
        { otpAmountName: say("Số tiền khác", "Another amount"), otpAmountValue: "OTHER" },
      ],
      otpAmountDefault: { otpAmountName: label(from), otpAmountValue: String(from) },
      productFeeNames: hasFees
        ? [
            say("Chuyển tiền ngoài Quorvane", "Transfers to other banks"),
            say("Thanh toán hóa đơn", "Bill payments"),
            say("Nạp tiền điện thoại", "Phone top-ups"),
          ]
        : [],
      productFeeMsg: hasFees
        ? say(
            `Giao dịch từ <b id="otp-fee-trans">${from.toLocaleString("en")}</b> đ trở lên có phí tin nhắn OTP là 550 đ một lần, thu vào cuối tháng.`,
            `Payments from <b id="otp-fee-trans">${from.toLocaleString("en")}</b> d on cost 550 d for the OTP message, charged at the end of the month.`,
          )
        : "",
    };
  },

  changeVerifyTrans({ verifyTrans, verifyTransAmount }, context) {
    checkFields(context, { verifyTransAmount: /^\d+$/.test(verifyTransAmount) });
    const from = readPayableAmount(verifyTransAmount);
    if (from === undefined || from > SMS_OTP_FROM) {
      const most = SMS_OTP_FROM.toLocaleString("en");
      const text = context.say(`Số tiền áp dụng OTP tối đa là ${most} đ.`, `The amount can be ${most} d at most.`);
      throw new Refusal("ZLV-0061", text);
    }
    const record = confirmingRecordOf(context.store);
    if (verifyTrans === "O" && record.softToken !== "A")
      throw new Refusal("ZLV-0062", context.say("QVB OTP chưa được kích hoạt.", "QVB OTP isn't active yet."));
    const change = () => {
      Object.assign(record, { method: verifyTrans, from });
      return { verifyTrans, verifyTransAmount: String(from) };
    };
    // Without `otpStatus`, the app knows that the OTP comes by text message
    const { otpId } = openTransaction(context, "2", change);
    return { otpId };
  },

  confirmVerifyTrans: (request, context) => commit(context, request),
};

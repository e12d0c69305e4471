import { payableMoney } from "../../../src/platform/widgets/money.ts";
import { checkAgreed } from "../agreed.ts";
import { type Handlers, Refusal } from "../desk.ts";
import { commit, initiate } from "../transactions.ts";
import { confirmingOf, MOST } from "./confirming.ts";

const CHOICES = [500_000, 1_000_000, 2_000_000, MOST];

export const confirming: Handlers<"getVerifyTransInfo" | "changeVerifyTrans" | "confirmVerifyTrans"> = {
  getVerifyTransInfo(_, { store, say }) {
    const { method, from, softToken } = confirmingOf(store);
    // Codes cost nothing where there is the wallet alone
    const hasFees = Boolean(store.customer.bankAccount);
    const named = (amount: number) => `${amount.toLocaleString("en")} ${say("VNĐ", "d")}`;
    return {
      verifyTransApp: method === "D" ? "" : method,
      maxOtpAmount: String(MOST),
      softOtpStatus: softToken,
      otpAmounts: [
        { otpAmountName: say("Mọi giao dịch", "All payments"), otpAmountValue: "0" },
        ...CHOICES.map((amount) => ({ otpAmountName: named(amount), otpAmountValue: String(amount) })),
        { otpAmountName: say("Số tiền khác", "Another amount"), otpAmountValue: "OTHER" },
      ],
      otpAmountDefault: { otpAmountName: named(from), otpAmountValue: String(from) },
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

  changeVerifyTrans({ verifyTrans, verifyTransAmount }, desk) {
    checkAgreed(desk, { verifyTransAmount: /^\d+$/.test(verifyTransAmount) });
    const from = payableMoney(verifyTransAmount);
    if (from === undefined || from > MOST) {
      const most = MOST.toLocaleString("en");
      const text = desk.say(`Số tiền áp dụng OTP tối đa là ${most} đ.`, `The amount can be ${most} d at most.`);
      throw new Refusal("ZLV-0061", text);
    }
    const settings = confirmingOf(desk.store);
    if (verifyTrans === "O" && settings.softToken !== "A")
      throw new Refusal("ZLV-0062", desk.say("QVB OTP chưa được kích hoạt.", "QVB OTP isn't active yet."));
    const change = () => {
      Object.assign(settings, { method: verifyTrans, from });
      return { verifyTrans, verifyTransAmount: String(from) };
    };
    // That it takes a text message goes without saying
    const { otpId } = initiate(desk, "2", change);
    return { otpId };
  },

  confirmVerifyTrans: (ask, desk) => commit(desk, ask),
};

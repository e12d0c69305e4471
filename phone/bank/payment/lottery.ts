import { unEscape } from "../../../src/core/values.ts";
import { checkAgreed, isSource } from "../agreed.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { quoteFor } from "../fees.ts";
import { commit } from "../transactions.ts";
import { openPayment } from "./payment.ts";

/** Shops that sell lottery tickets, by their code. */
const SHOPS: Record<string, { posName: string; posAddr: string; phone: string } | undefined> = {
  "10234": { posName: "Tạp hóa Cô Ba", posAddr: "18 Nguyễn Trung Trực, Rạch Giá", phone: "0297 555 0118" },
  "10235": { posName: "Quầy vé số Bến Thành", posAddr: "", phone: "" },
};

export const lottery: Handlers<"inquiryVietLottPos" | "initVietLottTopup" | "topupVietLott"> = {
  inquiryVietLottPos({ posId }, desk) {
    checkAgreed(desk, { source: isSource(desk) });
    return { ...shopOf(desk, posId), transactionId: `POS-${posId}` };
  },

  initVietLottTopup({ posId, transactionId, accountTrans, amount }, desk) {
    shopOf(desk, posId);
    const quote = quoteFor(desk, amount, "total");
    desk.checkSignature(posId, quote.amount);
    const { debitAccountNo, description = "" } = accountTrans;
    checkAgreed(desk, {
      transactionId: transactionId === `POS-${posId}`,
      description: description && unEscape(description).length <= 70,
    });
    return openPayment(desk, { quote, debitAccountNo, customerCode: posId });
  },

  topupVietLott(ask, desk) {
    desk.checkSignature();
    return commit(desk, ask);
  },
};

function shopOf({ say }: Desk, posId: string) {
  const shop = SHOPS[posId];
  if (!shop) throw new Refusal("POS-01", say("Mã điểm bán không tồn tại.", "There is no such shop."));
  return shop;
}

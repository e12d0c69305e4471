import { unEscape } from "../../../src/core/values.ts";
import { checkFields, isSource } from "../checks.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { findQuote } from "../fees.ts";
import { commit } from "../transactions.ts";
import { openPayment } from "./payment.ts";

/** Shops that sell lottery tickets, by their code. */
const SHOPS: Record<string, { posName: string; posAddr: string; phone: string } | undefined> = {
  "10234": { posName: "Tạp hóa Cô Ba", posAddr: "18 Nguyễn Trung Trực, Rạch Giá", phone: "0297 555 0118" },
  "10235": { posName: "Quầy vé số Bến Thành", posAddr: "", phone: "" },
};

/** The bank's functions for payments to lottery shops. */
export const lottery: Handlers<"inquiryVietLottPos" | "initVietLottTopup" | "topupVietLott"> = {
  inquiryVietLottPos({ posId }, desk) {
    checkFields(desk, { source: isSource(desk) });
    return { ...findShop(desk, posId), transactionId: `POS-${posId}` };
  },

  initVietLottTopup({ posId, transactionId, accountTrans, amount }, desk) {
    findShop(desk, posId);
    const quote = findQuote(desk, amount, "total");
    desk.checkSignature(posId, quote.amount);
    const { debitAccountNo, description = "" } = accountTrans;
    checkFields(desk, {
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

function findShop({ say }: Desk, posId: string) {
  const shop = SHOPS[posId];
  if (!shop) throw new Refusal("POS-01", say("Mã điểm bán không tồn tại.", "There is no such shop."));
  return shop;
}

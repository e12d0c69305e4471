import { unescapeText } from "../../../src/core/values.ts";
import { checkFields, isSourceValid } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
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
  inquiryVietLottPos({ posId }, context) {
    checkFields(context, { source: isSourceValid(context) });
    return { ...findShop(context, posId), transactionId: `POS-${posId}` };
  },

  initVietLottTopup({ posId, transactionId, accountTrans, amount }, context) {
    findShop(context, posId);
    const quote = findQuote(context, amount, "total");
    context.checkSignature(posId, quote.amount);
    const { debitAccountNo, description = "" } = accountTrans;
    checkFields(context, {
      transactionId: transactionId === `POS-${posId}`,
      description: description && unescapeText(description).length <= 70,
    });
    return openPayment(context, { quote, debitAccountNo, customerCode: posId });
  },

  topupVietLott(request, context) {
    context.checkSignature();
    return commit(context, request);
  },
};

function findShop({ say }: RequestContext, posId: string) {
  const shop = SHOPS[posId];
  if (!shop) throw new Refusal("POS-01", say("Mã điểm bán không tồn tại.", "There is no such shop."));
  return shop;
}

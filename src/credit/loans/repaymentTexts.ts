import { getText, say } from "../../texts/texts.ts";
import type { RepaymentProduct } from "./functions.ts";

/** Returns the titles and labels of the pages on which the customer repays a part of a loan, or all of it. */
export const textsFor = (product: RepaymentProduct) => (product === "PAYMENT_LOAN" ? partTexts() : fullTexts());

const partTexts = () => ({
  action: say("trả nợ", "repay"),
  title: getText("title.OverDraft.detailOverDraft_tranfer"),
  confirmTitle: say("Chi tiết trả nợ khoản vay", "Repayment details"),
  success: say("Chúc mừng Quý khách đã trả nợ khoản vay thành công", "Your repayment has been made"),
  about: say("Thông tin khoản vay đã trả nợ", "The loan that you have repaid"),
  dueLabel: say("Ngày đáo hạn khoản vay", "Due date of the loan"),
  note: say("Quý khách bấm vào số hợp đồng vay để trả nợ khoản vay", "Tap a loan to repay it"),
});

const fullTexts = (): ReturnType<typeof partTexts> => ({
  action: say("tất toán", "settle"),
  title: say("Tất toán khoản vay", "Settle a loan"),
  confirmTitle: say("Tất toán khoản vay", "Settle a loan"),
  success: say("Chúc mừng Quý khách đã tất toán khoản vay thành công", "You have settled your loan"),
  about: say("Thông tin khoản vay đã tất toán", "The loan that you have settled"),
  dueLabel: say("Hạn trả nợ cuối cùng", "Final repayment date"),
  note: say("Quý khách bấm vào số hợp đồng vay để tất toán khoản vay", "Tap a loan to settle it"),
});

/*
 * Orders a raise with a short request body: the overdraft's account number and the deposits, with
 * a header that the order carries separately. `raiseLimit` supplies `runTransaction` with one
 * callback for the initiating request and one for the commit, both built on `bodyOf`. `showRaised`
 * then writes the receipt from the bank's answer alone and doesn't consult the planned figures.
 */
import { runTransaction } from "../../../backend/transaction.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { amountIn } from "../../../screen/lists/listRows.ts";
import { timeFirst, writeReceipt } from "../../../screen/receipt.ts";
import { getText, say } from "../../../texts/texts.ts";
import { infoSection } from "../../creditDetail.ts";
import { askForCodeOf } from "../../transactions.ts";
import type { Overdraft } from "../functions.ts";
import { bindDrawingOffer, drawingOffer } from "./drawingOffer.ts";
import type { RaisedOverdraft, RaisingHeader } from "./functions.ts";

const RECEIPT = "modifySuccessOverDraft";

/** The limit that the customer has been shown. */
export interface RaiseOrder {
  header: RaisingHeader;
  overdraft: RaisedOverdraft;
  deposits: Deposit[];
}

export function raiseLimit(order: RaiseOrder): void {
  // Holds what the two requests share. A missing account number is sent as an empty string.
  const bodyOf = ({ overdraft, deposits }: RaiseOrder) => ({
    ovdAccountNo: overdraft.ovdAccountNo ?? "",
    listAccountSaving: deposits,
  });
  runTransaction(order, {
    initiate: "initExtendsOverDraft",
    // Only this request lists the deposits' account numbers under `_signature`, in the order of
    // the deposits.
    ask: (raised) => ({
      ...bodyOf(raised),
      header: raised.header,
      _signature: raised.deposits.map(({ accountNo }) => accountNo),
    }),
    handOver: askForCodeOf,
    commit: "confirmExtendsOverDraft",
    // The transaction's id goes out twice, in the header and beside it. The header is copied for
    // this, so the order's own header keeps its content.
    confirm: ({ otp, otpId, transId }, raised) => ({
      ...bodyOf(raised),
      header: { ...raised.header, transId },
      transId,
      otp,
      otpId,
    }),
    resultPage: RECEIPT,
    fillResult: showRaised,
  });
}

function showRaised(overdraft: Overdraft): void {
  writeReceipt(RECEIPT, {
    title: say(
      "Chúc mừng Quý khách đã điều chỉnh tăng thấu chi cầm cố tiền gửi tiết kiệm thành công",
      "You have raised the limit of your overdraft",
    ),
    time: timeFirst(),
    sum: { label: say("Số tiền được vay sau điều chỉnh (đ)", "Limit after that (d)"), amount: amountIn(overdraft.ovdLimit) },
    sections: [
      infoSection(say("Thông tin khoản của Quý Khách hàng như sau", "Your overdraft now"), [
        [getText("loanInfo.name"), overdraft.ovdOwner],
        [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
        [getText("loanInfo.rate"), overdraft.ovdInterest],
        [say("Ngày hết hạn thấu chi", "Last day of the overdraft"), overdraft.ovdEndDate],
      ]),
      drawingOffer(),
    ],
  });
  // Has to follow `writeReceipt`, which puts the offer on the page.
  bindDrawingOffer(RECEIPT);
}

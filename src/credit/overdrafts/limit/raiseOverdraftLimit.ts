/*
 * Carries out a confirmed raise through `runTransaction` and fills in its receipt. The callbacks
 * work from the order record: one body is built for the initiating request and built again for the
 * commit, where `makeRequestWithOtp` combines it with the code and the bank's first answer. The
 * receipt combines the bank's last answer with the planned figures, and its label for the new
 * limit is shared with the pages that lead up to the order.
 */
import { runTransaction } from "../../../backend/transaction.ts";
import { withoutEmptyFields } from "../../../core/answer.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { labelledHourFirst, writeReceipt } from "../../../screen/receipt.ts";
import { getText, say } from "../../../texts/texts.ts";
import { totalOfDeposits } from "../../creditDetail.ts";
import { makeOtpStep, makeRequestWithOtp } from "../../transactions.ts";
import { overdraftEndLabel, whereToCheckLimit } from "../facts.ts";
import type { Overdraft } from "../functions.ts";
import { bindDrawingLink, drawingLinkNote } from "./drawingLink.ts";
import type { RaisedOverdraft, Raising } from "./functions.ts";

const RECEIPT = "modifySuccessOverDraft";

/** The raise of an overdraft's limit, as the customer confirms it. */
export interface RaiseOrder {
  raising: Raising;
  overdraft: RaisedOverdraft;
  deposits: Deposit[];
}

/**
 * Raises an overdraft's limit as the customer has confirmed it: asks them for the OTP, has the bank raise it, and opens the receipt. Pass
 * the same `order` record at each tap on the confirmation's button, so that nothing is ordered twice.
 */
export function raiseOverdraftLimit(order: RaiseOrder): void {
  // Picks the calculated fields by name, so anything else in `overdraft`, such as its account
  // number, isn't copied from there. The total of the deposits is worked out anew from the list
  // that is sent, so the two agree.
  const bodyOf = ({ raising, overdraft, deposits }: RaiseOrder) => {
    const { ovdLimit, ovdLimitExtends, ovdLimitTotal, ovdInterest, ovdStartDate, ovdEndDate, ovdOwner } = overdraft;
    return {
      ...raising,
      ovdLimit,
      ovdLimitExtends,
      ovdLimitTotal,
      ovdInterest,
      ovdStartDate,
      ovdEndDate,
      ovdOwner,
      listAccountSaving: deposits,
      totalSavingAmount: totalOfDeposits(deposits),
      termCondition: true as const,
      checkDoubleClick: true as const,
    };
  };
  // Passes on the record it was given and doesn't copy it, which the rule about repeated taps
  // relies on.
  runTransaction(order, {
    initiate: "initExtendsOverDraft",
    makeRequest: bodyOf,
    // Reads the account numbers from the finished body, so they match the deposits sent, in the
    // same order.
    signed: ({ listAccountSaving }) => listAccountSaving.map(({ accountNo }) => accountNo),
    summary: ({ overdraft }) => ({
      title: say("Tăng hạn mức thấu chi", "A higher overdraft limit"),
      sum: overdraft.ovdLimitTotal,
    }),
    otpStep: makeOtpStep,
    commit: "confirmExtendsOverDraft",
    // Builds the body afresh from the order instead of reusing the first one.
    makeCommit: (code, raised, answer) => makeRequestWithOtp(bodyOf(raised), code, answer),
    whereToCheck: whereToCheckLimit(),
    receiptPage: RECEIPT,
    receiptTime: labelledHourFirst,
    fillReceipt: writeRaiseReceipt,
  });
}

/** Returns the label for an overdraft's limit after the raise. */
export const newLimitLabel = (): string => say("Số tiền được vay sau điều chỉnh (đ)", "Amount granted after the change (d)");

function writeRaiseReceipt(raised: Overdraft, { overdraft: planned }: RaiseOrder): void {
  // `planned.ovdLimit` is the limit before the raise, so the planned total replaces it first, and
  // then the answer's filled fields replace both. For example, with 100 before and 130 planned, an
  // answer with an empty limit gives 130, not 100.
  const overdraft = { ...planned, ovdLimit: planned.ovdLimitTotal, ...withoutEmptyFields(raised) };
  writeReceipt(RECEIPT, {
    title: say(
      "Chúc mừng Quý khách đã điều chỉnh tăng thấu chi cầm cố tiền gửi tiết kiệm thành công",
      "You have raised the limit of your overdraft",
    ),
    sum: { label: newLimitLabel(), amount: amountOrBlank(overdraft.ovdLimit) },
    sections: [
      factSection(say("Thông tin khoản thấu chi của Quý Khách hàng như sau:", "Your overdraft is as follows:"), [
        [getText("loanInfo.name"), overdraft.ovdOwner],
        [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
        [newLimitLabel(), amountOrBlank(overdraft.ovdLimit)],
        [getText("loanInfo.rate"), overdraft.ovdInterest],
        [overdraftEndLabel(), overdraft.ovdEndDate],
      ]),
      drawingLinkNote(),
    ],
  });
  // Comes after `writeReceipt` because the link is in the last section that it writes.
  bindDrawingLink(RECEIPT);
}

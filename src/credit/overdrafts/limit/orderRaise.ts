/*
 * Turns a raise that the customer has confirmed into a two-step transaction with the bank and
 * writes its receipt. `orderRaise` gives `runTransaction` the order together with callbacks that
 * derive the requests, the signed account numbers and the brief from it. Once the result arrives,
 * `showRaised` lays the bank's answer over the planned figures, so the receipt needs both the
 * answer and the order.
 */
import { runTransaction } from "../../../backend/transaction.ts";
import { withoutEmpty } from "../../../core/answer.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { amountIn, factSection } from "../../../screen/facts.ts";
import { namedHourFirst, writeReceipt } from "../../../screen/receipt.ts";
import { getText, say } from "../../../texts/texts.ts";
import { totalOf } from "../../creditDetail.ts";
import { askForCodeOf, withCode } from "../../transactions.ts";
import { overdraftEnds } from "../facts.ts";
import type { Overdraft } from "../functions.ts";
import { bindDrawingOffer, drawingOffer } from "./drawingOffer.ts";
import type { RaisedOverdraft, Raising } from "./functions.ts";

const RECEIPT = "modifySuccessOverDraft";

/** The limit that the customer has been shown. */
export interface RaiseOrder {
  raising: Raising;
  overdraft: RaisedOverdraft;
  deposits: Deposit[];
}

export function orderRaise(order: RaiseOrder): void {
  // Serves the initiating request and the commit alike, so the bank gets the same figures twice. A
  // field added here goes into both.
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
      totalSavingAmount: totalOf(deposits),
      termCondition: true as const,
      checkDoubleClick: true as const,
    };
  };
  runTransaction(order, {
    initiate: "initExtendsOverDraft",
    ask: bodyOf,
    signed: ({ listAccountSaving }) => listAccountSaving.map(({ accountNo }) => accountNo),
    // The sum is the whole limit after the raise, not the amount added.
    brief: ({ overdraft }) => ({ what: say("Tăng hạn mức thấu chi", "A higher overdraft limit"), sum: overdraft.ovdLimitTotal }),
    handOver: askForCodeOf,
    commit: "confirmExtendsOverDraft",
    confirm: (code, raised, answer) => withCode(bodyOf(raised), code, answer),
    resultPage: RECEIPT,
    stamp: namedHourFirst,
    fillResult: showRaised,
  });
}

/**
 * A function rather than a constant, so `say` runs at each use and not once at module load.
 */
export const limitAfter = (): string => say("Số tiền được vay sau điều chỉnh (đ)", "Amount granted after the change (d)");

function showRaised(raised: Overdraft, { overdraft: planned }: RaiseOrder): void {
  // Later spreads win. With a planned `ovdLimit` of 50 and `ovdLimitTotal` of 80, the receipt
  // shows 80 if the answer brings no limit, and 85 if it brings 85.
  const overdraft = { ...planned, ovdLimit: planned.ovdLimitTotal, ...withoutEmpty(raised) };
  writeReceipt(RECEIPT, {
    title: say(
      "Chúc mừng Quý khách đã điều chỉnh tăng thấu chi cầm cố tiền gửi tiết kiệm thành công",
      "You have raised the limit of your overdraft",
    ),
    sum: { label: limitAfter(), amount: amountIn(overdraft.ovdLimit) },
    sections: [
      factSection(say("Thông tin khoản thấu chi của Quý Khách hàng như sau:", "Your overdraft is as follows:"), [
        [getText("loanInfo.name"), overdraft.ovdOwner],
        [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
        [limitAfter(), amountIn(overdraft.ovdLimit)],
        [getText("loanInfo.rate"), overdraft.ovdInterest],
        [overdraftEnds(), overdraft.ovdEndDate],
      ]),
      drawingOffer(),
    ],
  });
  // The offer is one of the sections just written, so it can be bound only now.
  bindDrawingOffer(RECEIPT);
}

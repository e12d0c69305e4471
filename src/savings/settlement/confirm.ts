/*
 * Confirms and carries out the early withdrawal of a deposit, in part or whole. One `Settlement`
 * runs through all steps: it fills the confirmation page, supplies the two requests to the bank
 * and fills the gaps of the receipt. The second request carries the one-time password and the ids
 * from the first one's answer. An `amount` stands for a part; without it the whole deposit is
 * settled, and several rows and sums differ.
 */
import { runTransaction } from "../../backend/transaction.ts";
import { withoutEmpty } from "../../core/answer.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { termRow } from "../../customer/depositTexts.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { cardName, walletName } from "../../screen/paying.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { interestReceived } from "../deposits/facts.ts";
import type { Settled } from "../functions.ts";
import { fillConfirmation, fillReceipt, sumRow } from "../pages.ts";
import { payoutNow, payoutOf } from "./payout.ts";

const PAGE = "detailRedeemPage2";

/** A settlement as the customer has been shown it. */
export interface Settlement {
  categoryCode: string;
  deposit: Deposit;
  /** Of a part. */
  amount?: number;
  interest: unknown;
  payout: unknown;
}

export function confirmSettlement(settlement: Settlement): void {
  const { deposit, amount, interest, payout } = settlement;
  // Without a readable payout there is no sum to confirm, so the page isn't opened and nothing can
  // be sent.
  if (readMoney(payout) === undefined) return popUp(getText("mes.service_error"));
  // A whole deposit has no `amount`, so its full balance is used.
  const sum = payoutNow(payout, amount ?? deposit.tdAmount, deposit);
  fillConfirmation(PAGE, {
    sum,
    facts: [
      ...depositRows(deposit),
      [getText("bankService.savings.TermDeposit.viewinfo.ngaytattoantruochan"), deposit.accountingDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), plainMoney(deposit.tdAmount)],
      [getText("bankService.savings.TermDeposit.viewinfo.sotienttNow"), plainMoney(amount)],
      leftRow(deposit.tdAmount, amount),
      [getText("bankService.savings.TermDeposit.viewinfo.sotienlai"), plainMoney(interest)],
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhan"), unlessNothing(interestReceived(deposit))],
      takenBackRow(deposit.totalRegressAmount, deposit.savingsInterestType),
      sumRow(sum),
      paidIntoRow(deposit, say(", sau khi trừ nợ (nếu có)", ", less what you owe (if anything)")),
    ],
  });
  setTitle(PAGE, getText("title.Savings.detailRedeemPage"));
  changePage(PAGE);
  // The handler keeps the very settlement that the page shows, so what is sent is what was
  // confirmed.
  bindClick(`#${PAGE}_tiepTuc`, () => settle(settlement));
}

/** Settles what the customer has confirmed. */
function settle(confirmed: Settlement): void {
  // Used by both requests, so that they name the same product and branch. The second adds the
  // `transId`.
  const headerOf = ({ categoryCode, deposit }: Settlement) => ({
    categoryCode,
    productCode: "SAVINGS_REDEEM",
    branchCode: deposit.branchCode ?? "",
  });
  runTransaction(confirmed, {
    initiate: "savInitializeRedeemTD",
    ask: (settlement) => ({ header: headerOf(settlement), coreAccountNo: settlement.deposit.accountNo ?? "" }),
    signed: ({ header, coreAccountNo }) => [header.branchCode, coreAccountNo],
    brief: ({ deposit, payout }) => ({ what: `${say("Tất toán sổ", "Withdrawal from")} ${deposit.accountNo}`, sum: payout }),
    handOver: (answer) => ({ ...answer, authType: answer.otpStatus }),
    commit: "savCompleteRedeem",
    // A part of 2,000,000 is sent as the text 2000000 with `redeemPart` true, a whole deposit as
    // an empty text with false. Ids missing from the answer are sent as empty texts too.
    confirm({ otp }, settlement, answer) {
      const { amount, deposit } = settlement;
      const transId = answer.transId ?? "";
      return {
        header: { ...headerOf(settlement), transId },
        otp,
        otpId: answer.otpId ?? "",
        transId,
        coreAccountNo: deposit.accountNo ?? "",
        redeemAmount: amount === undefined ? "" : String(amount),
        redeemPart: amount !== undefined,
        channel: deposit.channel ?? "",
      };
    },
    resultPage: "redeemSuccessPage",
    fillResult: showSettled,
  });
}

/** What the bank leaves out is shown as it was confirmed: the money has moved. */
function showSettled(settled: Settled, { deposit, amount, interest, payout }: Settlement): void {
  // Empty fields are dropped from the bank's answer first, as they would otherwise wipe out what
  // is known of the deposit.
  const savings: Deposit = { ...deposit, ...withoutEmpty(settled.savings || {}) };
  // A number of 0 counts as not given here, and the other field is used.
  const before = savings.tdAmountNumber || savings.tdAmount;
  // For a part, `leftRow` below gets what was taken out: 50,000,000 less 2,000,000 leaves
  // 48,000,000. For a whole deposit it gets undefined, and no remainder is worked out.
  const isPart = amount !== undefined;
  // Without an amount in the answer, a part falls back to the sum that was confirmed and a whole
  // deposit to the payout.
  const redeemed = readMoney(settled.redeemAmount || (amount ?? payout));
  const interestPaid = settled.accruedInterest || interest;
  // Of a whole deposit the bank gives all that it has paid out, of a part only what has left the deposit
  const paid = isPart ? add(redeemed, readMoney(interestPaid)) : redeemed;
  // An unreadable or missing debt counts as none. With a debt, the rows for the deduction and the
  // rest replace the one for the account.
  const hasDebt = (readMoney(settled.debtAmount) ?? 0) > 0;
  const closed = isPart ? "Part of your savings has been withdrawn early" : "Your savings have been withdrawn early";
  // A part of 2,000,000 with interest of 1,000 passes 2,001,000 and 2,000,000 here. A whole
  // deposit passes the bank's sum, to which no interest is added, and the balance before.
  const sum = payoutOf(paid, isPart ? redeemed : before);
  fillReceipt("redeemSuccessPage", say("Quý khách tất toán trước hạn thành công", closed), {
    sum,
    facts: [
      ...depositRows(savings),
      [getText("bankService.savings.TermDeposit.viewinfo.redeemDate"), settled.redeemDate || deposit.accountingDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), !isPart && plainMoney(before)],
      [say("Số tiền tiết kiệm trước khi tất toán (đ)", "Savings before (d)"), isPart && plainMoney(before)],
      [getText("bankService.savings.TermDeposit.viewinfo.sotienttNow"), isPart && plainMoney(redeemed)],
      leftRow(before, isPart ? redeemed : undefined),
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhantaitattoan"), plainMoney(interestPaid)],
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhan"), unlessNothing(settled.redeemInterestAmount)],
      takenBackRow(settled.totalRegressAmount, savings.savingsClassType),
      sumRow(sum),
      [
        say("Số tiền khấu trừ vào TKTT (đ)", "Taken for what is owed on your account (d)"),
        hasDebt && plainMoney(settled.debtAmount),
      ],
      [
        say("Số tiền còn lại chuyển vào Ví (đ)", "Left and paid into your wallet (d)"),
        hasDebt && plainMoney(settled.remainAmount),
      ],
      // Where a debt takes its part, it has been said what becomes of the rest
      ...(hasDebt ? [] : [paidIntoRow(savings)]),
    ],
  });
}

/** What stays in the deposit when a part of it is taken out. */
const leftRow = (before: unknown, part?: number): Fact => [
  say("Số tiền tiết kiệm sau khi tất toán (đ)", "Savings afterwards (d)"),
  plainMoney(add(readMoney(before), part && -part)),
];

/** To whom the money goes. */
const paidIntoRow = ({ mediateAccountNo = "" }: Deposit, less = ""): Fact => [
  say("Tài khoản nhận của Quý khách", "Paid into your account") + less,
  accountName(mediateAccountNo),
];

/** The bank doesn't say what kind of account it is. Only cards have numbers of 16 digits and more. */
function accountName(number: string): string {
  // An empty number fails this test and is returned as it is. The check for it in the next line
  // keeps it from being named a wallet if the user's own account number is empty too.
  if (/^\d{16,}$/.test(number)) return cardName(number);
  return number && number === user().accountNo ? walletName(number) : number;
}

/**
 * Shared by both pages. The receipt passes the deposit merged with the bank's answer, so its rows
 * may differ from those confirmed.
 */
const depositRows = (deposit: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.owner"), deposit.fullName],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), deposit.accountNo],
  termRow(deposit),
  [getText("bankService.savings.TermDeposit.viewinfo.laisuatkhongkyhan"), deposit.rate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.openDate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.endDate],
];

/** Interest that was paid before and goes back. One that is paid at the end has none. */
const takenBackRow = (amount: unknown, method?: string): Fact => [
  say("Số tiền lãi thoái chi (đ)", "Interest taken back (d)"),
  method !== "CK" && unlessNothing(amount),
];

/**
 * Only a known zero gives false. An amount that can't be read isn't zero, so it goes on to
 * `plainMoney`.
 */
const unlessNothing = (amount: unknown) => readMoney(amount) !== 0 && plainMoney(amount);

/** Nothing when either isn't known. */
const add = (one?: number, other?: number) => (one === undefined || other === undefined ? undefined : one + other);

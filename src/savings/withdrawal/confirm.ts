import { runTransaction } from "../../backend/transaction.ts";
import { withoutEmptyFields } from "../../core/answer.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { depositTermFact } from "../../customer/depositTexts.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { cardName, walletName } from "../../screen/paying.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { interestReceived } from "../deposits/facts.ts";
import type { WithdrawalResult } from "../functions.ts";
import { fillConfirmation, fillReceipt, sumFact } from "../pages.ts";
import { actualPayout, expectedPayout } from "./payout.ts";

const PAGE = "detailRedeemPage2";

/** An early withdrawal as the customer confirms it. */
export interface Withdrawal {
  categoryCode: string;
  deposit: Deposit;
  /** Undefined when the whole deposit is withdrawn. */
  amount?: number;
  interest: unknown;
  payout: unknown;
}

/** Opens the confirmation of an early withdrawal, or an error message if the payout isn't known. Load the view "redeem-savings" first. */
export function openWithdrawalConfirmation(withdrawal: Withdrawal): void {
  const { deposit, amount, interest, payout } = withdrawal;
  if (readMoney(payout) === undefined) return popUp(getText("mes.service_error"));
  const sum = expectedPayout(payout, amount ?? deposit.tdAmount, deposit);
  fillConfirmation(PAGE, {
    sum,
    facts: [
      ...mainFacts(deposit),
      [getText("bankService.savings.TermDeposit.viewinfo.ngaytattoantruochan"), deposit.accountingDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), formatAmount(deposit.tdAmount)],
      [getText("bankService.savings.TermDeposit.viewinfo.sotienttNow"), formatAmount(amount)],
      remainingFact(deposit.tdAmount, amount),
      [getText("bankService.savings.TermDeposit.viewinfo.sotienlai"), formatAmount(interest)],
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhan"), unlessZero(interestReceived(deposit))],
      takenBackFact(deposit.totalRegressAmount, deposit.savingsInterestType),
      sumFact(sum),
      paidIntoFact(deposit, say(", sau khi trừ nợ (nếu có)", ", less what you owe (if anything)")),
    ],
  });
  setTitle(PAGE, getText("title.Savings.detailRedeemPage"));
  changePage(PAGE);
  bindClick(`#${PAGE}_tiepTuc`, () => sendWithdrawal(withdrawal));
}

function sendWithdrawal(confirmed: Withdrawal): void {
  const makeHeader = ({ categoryCode, deposit }: Withdrawal) => ({
    categoryCode,
    productCode: "SAVINGS_REDEEM",
    branchCode: deposit.branchCode ?? "",
  });
  runTransaction(confirmed, {
    initiate: "savInitializeRedeemTD",
    makeRequest: (withdrawal) => ({ header: makeHeader(withdrawal), coreAccountNo: withdrawal.deposit.accountNo ?? "" }),
    signed: ({ header, coreAccountNo }) => [header.branchCode, coreAccountNo],
    summary: ({ deposit, payout }) => ({ title: `${say("Tất toán sổ", "Withdrawal from")} ${deposit.accountNo}`, sum: payout }),
    otpStep: (answer) => ({ ...answer, authType: answer.otpStatus }),
    commit: "savCompleteRedeem",
    makeCommit({ otp }, withdrawal, answer) {
      const { amount, deposit } = withdrawal;
      const transId = answer.transId ?? "";
      return {
        header: { ...makeHeader(withdrawal), transId },
        otp,
        otpId: answer.otpId ?? "",
        transId,
        coreAccountNo: deposit.accountNo ?? "",
        redeemAmount: amount === undefined ? "" : String(amount),
        redeemPart: amount !== undefined,
        channel: deposit.channel ?? "",
      };
    },
    receiptPage: "redeemSuccessPage",
    fillReceipt: fillWithdrawalReceipt,
  });
}

/** Fills the receipt. What the bank's answer leaves out comes from the confirmed withdrawal. */
function fillWithdrawalReceipt(answer: WithdrawalResult, { deposit, amount, interest, payout }: Withdrawal): void {
  const savings: Deposit = { ...deposit, ...withoutEmptyFields(answer.savings || {}) };
  const before = savings.tdAmountNumber || savings.tdAmount;
  const isPart = amount !== undefined;
  const redeemed = readMoney(answer.redeemAmount || (amount ?? payout));
  const interestPaid = answer.accruedInterest || interest;
  // For a part of a deposit, `redeemAmount` doesn't include the interest
  const paid = isPart ? add(redeemed, readMoney(interestPaid)) : redeemed;
  const hasDebt = (readMoney(answer.debtAmount) ?? 0) > 0;
  const closed = isPart ? "Part of your savings has been withdrawn early" : "Your savings have been withdrawn early";
  const sum = actualPayout(paid, isPart ? redeemed : before);
  fillReceipt("redeemSuccessPage", say("Quý khách tất toán trước hạn thành công", closed), {
    sum,
    facts: [
      ...mainFacts(savings),
      [getText("bankService.savings.TermDeposit.viewinfo.redeemDate"), answer.redeemDate || deposit.accountingDate],
      [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), !isPart && formatAmount(before)],
      [say("Số tiền tiết kiệm trước khi tất toán (đ)", "Savings before (d)"), isPart && formatAmount(before)],
      [getText("bankService.savings.TermDeposit.viewinfo.sotienttNow"), isPart && formatAmount(redeemed)],
      remainingFact(before, isPart ? redeemed : undefined),
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhantaitattoan"), formatAmount(interestPaid)],
      [getText("bankService.savings.TermDeposit.viewinfo.laidanhan"), unlessZero(answer.redeemInterestAmount)],
      takenBackFact(answer.totalRegressAmount, savings.savingsClassType),
      sumFact(sum),
      [
        say("Số tiền khấu trừ vào TKTT (đ)", "Taken for what is owed on your account (d)"),
        hasDebt && formatAmount(answer.debtAmount),
      ],
      [
        say("Số tiền còn lại chuyển vào Ví (đ)", "Left and paid into your wallet (d)"),
        hasDebt && formatAmount(answer.remainAmount),
      ],
      // With a debt, the rows above say where the rest of the money goes
      ...(hasDebt ? [] : [paidIntoFact(savings)]),
    ],
  });
}

const remainingFact = (before: unknown, part?: number): Fact => [
  say("Số tiền tiết kiệm sau khi tất toán (đ)", "Savings afterwards (d)"),
  formatAmount(add(readMoney(before), part && -part)),
];

const paidIntoFact = ({ mediateAccountNo = "" }: Deposit, less = ""): Fact => [
  say("Tài khoản nhận của Quý khách", "Paid into your account") + less,
  accountName(mediateAccountNo),
];

/** Returns the name of the account: a card, the wallet, or its bare number. Only card numbers have 16 digits or more. */
function accountName(number: string): string {
  if (/^\d{16,}$/.test(number)) return cardName(number);
  return number && number === user().accountNo ? walletName(number) : number;
}

const mainFacts = (deposit: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.owner"), deposit.fullName],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), deposit.accountNo],
  depositTermFact(deposit),
  [getText("bankService.savings.TermDeposit.viewinfo.laisuatkhongkyhan"), deposit.rate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.openDate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.endDate],
];

/** Returns the fact on interest that is taken back. It is empty if interest is paid at the end of the term. */
const takenBackFact = (amount: unknown, interestPayment?: string): Fact => [
  say("Số tiền lãi thoái chi (đ)", "Interest taken back (d)"),
  interestPayment !== "CK" && unlessZero(amount),
];

const unlessZero = (amount: unknown) => readMoney(amount) !== 0 && formatAmount(amount);

/** Returns the sum, or undefined if either amount is unknown. */
const add = (one?: number, other?: number) => (one === undefined || other === undefined ? undefined : one + other);

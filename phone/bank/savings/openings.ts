import { formatDatePicker } from "../../../src/core/dates.ts";
import type { OpenedDeposit, OpeningRequest } from "../../../src/savings/functions.ts";
import { BRANCH } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { debit, mustHold, payIn } from "../funds.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { REFERRER, unitName } from "./depositRecords.ts";
import { type Deposit, depositsOf, interestOfTerm, maturityOf, nextNumber, principalOf } from "./deposits.ts";
import { planOf } from "./plans.ts";
import { BOOK_OFFERS, LEAST, newDeposit, rateOf, TERM_OFFERS } from "./rates.ts";

export const openings: Handlers<
  "savGetListSavingsInterest" | "savGetListInterestGuide" | "savViewSavingsAccount" | "savInitSavingAccount" | "savSavingAccount"
> = {
  savGetListSavingsInterest: ({ savingsType }) => ({
    refId: String(savingsType === "RD" ? LEAST.pot : LEAST.term),
    savingsInterest: offersTo(savingsType === "RD").map((offer) => rateOf(offer)),
  }),

  savGetListInterestGuide: ({ savingsType, interestType, intputAmount }) => ({
    savingsInterest: offersTo(savingsType === "RD")
      .filter(({ method }) => method === interestType)
      .map((offer) => rateOf(offer, Number(intputAmount))),
  }),

  savViewSavingsAccount: (ask, desk) => openedOf(draftOf(ask, desk), desk),

  savInitSavingAccount(ask, desk) {
    const { amount, debitAccountNo } = ask.accountTrans;
    desk.checkSignature(debitAccountNo, amount);
    const draft = draftOf(ask, desk);
    mustHold(desk, debitAccountNo, Number(amount));
    return initiate(desk, codeFor(desk, Number(amount)), () => {
      debit(desk, debitAccountNo, Number(amount));
      const deposits = depositsOf(desk.store);
      const opened = { ...draft, number: nextNumber(desk.store) };
      deposits.push(opened);
      if (opened.method === "DK") payIn(desk, debitAccountNo, interestOfTerm(opened));
      return openedOf(opened, desk);
    });
  },

  savSavingAccount: (ask, desk) => commit(desk, ask),
};

const offersTo = (isPot: boolean) => (isPot ? BOOK_OFFERS : TERM_OFFERS);

function draftOf({ accountTrans, coreAccount, email, inviteCode }: OpeningRequest, desk: Desk): Deposit {
  const { say } = desk;
  const isPot = coreAccount.savingsCreateType === "GG";
  const amount = Number(accountTrans.amount);
  const offer = offersTo(isPot).find(({ accountClass }) => accountClass === coreAccount.accountClass);
  if (!offer) throw new Refusal("SAV-0011", say("Quý khách chưa chọn kỳ hạn.", "Please choose a term."));
  if (amount < (isPot ? LEAST.pot : LEAST.term))
    throw new Refusal("SAV-0012", say("Số tiền gửi quá nhỏ.", "This amount is too small."));
  return {
    ...newDeposit(offer, amount),
    kind: isPot ? "GG" : "ST",
    rollsOver: coreAccount.autoRollOver === "N" ? "nothing" : coreAccount.rolloverType === "P" ? "principal" : "all",
    account: accountTrans.debitAccountNo,
    onPaper: coreAccount.followType === "ON",
    email,
    inviteCode,
    plan: coreAccount.isAutoPartialTransfer === true ? planOf(coreAccount, offer.term, desk) : undefined,
  };
}

function openedOf(deposit: Deposit, { say, store }: Desk): OpenedDeposit {
  const { plan, method, term, lots } = deposit;
  const principal = principalOf(deposit);
  return {
    accountOwner: store.customer.name,
    coreAccountNo: deposit.number,
    amountSaving: String(principal),
    amountEwallet: String(principal),
    amountCoreBank: String(principal + interestOfTerm(deposit)),
    amountInterest: method === "DK" ? String(interestOfTerm(deposit)) : "0",
    amt: String(lots[0]?.rate),
    period: String(term.length).padStart(2, "0"),
    unitName: unitName(deposit, say),
    effectDate: formatDatePicker(deposit.opened),
    expireDate: formatDatePicker(maturityOf(deposit)),
    savingsInterestType: method,
    followType: deposit.onPaper ? "ON" : "OFF",
    branchCode: deposit.inviteCode ? BRANCH : "",
    refId: deposit.inviteCode ? REFERRER : "",
    isAutoPartialTransfer: Boolean(plan),
    partialCycle: plan?.cycle,
    partialCycleUnit: plan?.unit,
    partialDate: plan?.day,
    partialAmount: plan?.amount,
  };
}

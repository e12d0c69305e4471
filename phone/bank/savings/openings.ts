import type { RequestFields } from "../../../src/backend/functions.ts";
import { formatDatePicker } from "../../../src/core/dates.ts";
import type { OpenedDeposit, OpeningRequest } from "../../../src/savings/functions.ts";
import { checkFields, isSource, parseAmount } from "../checks.ts";
import { BRANCH, identityOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { checkFunds, debit, findFund, payIn } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { branchOf, REFERRER, unitName } from "./depositRecords.ts";
import { type Deposit, depositsOf, interestOfTerm, maturityOf, nextNumber, principalOf } from "./deposits.ts";
import { readPlan } from "./plans.ts";
import { BOOK_OFFERS, LEAST, makeDeposit, type Offer, rateOf, TERM_OFFERS } from "./rates.ts";

/** The bank's functions for opening a deposit. */
export const openings: Handlers<
  "savGetListSavingsInterest" | "savGetListInterestGuide" | "savViewSavingsAccount" | "savInitSavingAccount" | "savSavingAccount"
> = {
  savGetListSavingsInterest: ({ savingsType }) => ({
    refId: String(savingsType === "RD" ? LEAST.pot : LEAST.term),
    savingsInterest: offersTo(savingsType === "RD").map((offer) => rateOf(offer)),
  }),

  savGetListInterestGuide({ savingsType, isNewFunction, interestType, intputAmount }, desk) {
    const isPot = savingsType === "RD";
    checkFields(desk, {
      intputAmount: parseAmount(intputAmount),
      savingsType: isPot || savingsType === (interestType === "DK" ? "ND" : "N"),
      isNewFunction: isNewFunction === (savingsType !== "N"),
    });
    const offered = offersTo(isPot).filter(({ method }) => method === interestType);
    return { savingsInterest: offered.map((offer) => rateOf(offer, Number(intputAmount))) };
  },

  savViewSavingsAccount(ask, desk) {
    const draft = makeDraft(ask, desk);
    checkFields(desk, { branchCode: ask.header.branchCode === BRANCH });
    return {
      ...termsOf(draft, desk),
      amountCoreBank: String(principalOf(draft) + interestOfTerm(draft)),
      branchCode: draft.inviteCode ? branchOf(draft) : "",
      refId: draft.inviteCode ? REFERRER : "",
    };
  },

  savInitSavingAccount(ask, desk) {
    const { amount, debitAccountNo } = ask.accountTrans;
    desk.checkSignature(debitAccountNo, amount);
    const draft = makeDraft(ask, desk);
    checkFields(desk, { branchCode: ask.header.branchCode === branchOf(draft) });
    checkFunds(desk, debitAccountNo, Number(amount));
    return initiate(desk, otpStatusFor(desk, Number(amount)), (confirmed: RequestFields<"savSavingAccount">) => {
      checkFields(desk, { sourceValue: confirmed.header.sourceValue === debitAccountNo });
      debit(desk, debitAccountNo, Number(amount));
      const deposits = depositsOf(desk.store);
      const opened = { ...draft, number: nextNumber(desk.store) };
      deposits.push(opened);
      if (opened.method === "DK") payIn(desk, debitAccountNo, interestOfTerm(opened));
      return {
        ...termsOf(opened, desk),
        accountOwner: desk.store.customer.name,
        coreAccountNo: opened.number,
        followType: opened.onPaper ? "ON" : "OFF",
      };
    });
  },

  savSavingAccount: (ask, desk) => commit(desk, ask),
};

const offersTo = (isPot: boolean) => (isPot ? BOOK_OFFERS : TERM_OFFERS);

/** Makes the deposit that a request asks for, without opening it. Refuses the request if a field is wrong. */
function makeDraft(ask: OpeningRequest, desk: Desk): Deposit {
  const { accountTrans, coreAccount, email, inviteCode } = ask;
  const { say } = desk;
  const isPot = coreAccount.savingsCreateType === "GG";
  const amount = Number(accountTrans.amount);
  const offer = offersTo(isPot).find(({ accountClass }) => accountClass === coreAccount.accountClass);
  if (!offer) throw new Refusal("SAV-0011", say("Quý khách chưa chọn kỳ hạn.", "Please choose a term."));
  checkOpening(ask, offer, desk);
  if (amount < (isPot ? LEAST.pot : LEAST.term))
    throw new Refusal("SAV-0012", say("Số tiền gửi quá nhỏ.", "This amount is too small."));
  return {
    ...makeDeposit(offer, amount),
    kind: isPot ? "GG" : "ST",
    rollsOver: coreAccount.autoRollOver === "N" ? "nothing" : coreAccount.rolloverType === "P" ? "principal" : "all",
    account: accountTrans.debitAccountNo,
    onPaper: coreAccount.followType === "ON",
    email,
    inviteCode,
    plan: coreAccount.isAutoPartialTransfer === true ? readPlan(coreAccount, offer.term, desk) : undefined,
  };
}

/** Refuses the request if a field of the new deposit is wrong. */
function checkOpening(
  { header, accountTrans, coreAccount, flagEmail, email, inviteCode }: OpeningRequest,
  offer: Offer,
  desk: Desk,
) {
  const { customer } = desk.store;
  const { amount, debitAccountNo } = accountTrans;
  const { savingsCreateType, partialAccountNo, partialAmount, partialCycle, partialCycleUnit, partialDate } = coreAccount;
  const isPot = savingsCreateType === "GG";
  const rollover = `${coreAccount.autoRollOver}${coreAccount.rolloverType}`;
  checkFields(desk, {
    amount: parseAmount(amount),
    debitAccountNo: isSource(desk, debitAccountNo),
    productCode: header.productCode === (isPot ? undefined : "CREATE_SAVINGS"),
    savingsCreateType: isPot || savingsCreateType === "ST",
    savingsClassType: coreAccount.savingsClassType === offer.method,
    savingType: coreAccount.savingType === "S",
    branchCode: coreAccount.branchCode === header.branchCode,
    custNo: coreAccount.custNo === identityOf(customer).customerNo,
    fullName: coreAccount.fullName === customer.name,
    // Interest can roll over only if it is paid at the end
    rolloverType: [...(offer.method === "CK" ? ["YI"] : []), "YP", "N"].includes(rollover),
    followType: ["ON", "OFF"].includes(String(coreAccount.followType)),
    flagEmail: flagEmail === "false" || (flagEmail === "true" && email !== ""),
    email: coreAccount.email === email,
    inviteCode: /^(0\d+)?$/.test(inviteCode),
    partialAccountNo: partialAccountNo === (isPot ? debitAccountNo : ""),
    partialAmount: isPot || [partialAmount, partialCycle, partialCycleUnit, partialDate].every((field) => field === ""),
  });
}

/** Returns the terms of a deposit, as the app shows them before it is opened and afterwards. */
function termsOf(deposit: Deposit, desk: Desk): OpenedDeposit {
  const { plan, method, term, lots, kind } = deposit;
  const principal = String(principalOf(deposit));
  return {
    // Only a term deposit paid from the bank account has both amounts
    amountSaving: kind === "ST" && findFund(desk, deposit.account).type === "COREBANK" ? principal : "",
    amountEwallet: principal,
    amountInterest: method === "DK" ? String(interestOfTerm(deposit)) : "0",
    amt: String(lots[0]?.rate),
    period: String(term.length).padStart(2, "0"),
    unitName: unitName(deposit, desk.say),
    effectDate: formatDatePicker(deposit.opened),
    expireDate: formatDatePicker(maturityOf(deposit)),
    savingsInterestType: method,
    isAutoPartialTransfer: Boolean(plan),
    partialCycle: plan?.cycle,
    partialCycleUnit: plan?.unit,
    partialDate: plan?.day,
    partialAmount: plan?.amount,
  };
}

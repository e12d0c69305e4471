import type { RequestFields } from "../../../src/backend/functions.ts";
import { formatDay } from "../../../src/core/dates.ts";
import type { NewDeposit, OpeningRequest } from "../../../src/savings/functions.ts";
import { checkFields, isSourceValid, parseAmount } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { BRANCH, makeIdentity } from "../customerFiles.ts";
import { checkBalance, debit, findSource, payIn } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, openTransaction } from "../transactions.ts";
import { branchOf, REFERRER, unitName } from "./depositRecords.ts";
import { type Deposit, depositsOf, maturityDate, nextDepositNumber, principalOf, termInterest } from "./deposits.ts";
import { readPlan } from "./plans.ts";
import { MINIMUM, makeDeposit, makeTermOffer, type Offer, POT_OFFERS, TERM_OFFERS } from "./rates.ts";

/** The bank's functions for opening a deposit. */
export const openings: Handlers<
  "savGetListSavingsInterest" | "savGetListInterestGuide" | "savViewSavingsAccount" | "savInitSavingAccount" | "savSavingAccount"
> = {
  savGetListSavingsInterest: ({ savingsType }) => ({
    refId: String(savingsType === "RD" ? MINIMUM.pot : MINIMUM.term),
    savingsInterest: offersTo(savingsType === "RD").map((offer) => makeTermOffer(offer)),
  }),

  savGetListInterestGuide({ savingsType, isNewFunction, interestType, intputAmount }, context) {
    const isPot = savingsType === "RD";
    checkFields(context, {
      intputAmount: parseAmount(intputAmount),
      savingsType: isPot || savingsType === (interestType === "DK" ? "ND" : "N"),
      isNewFunction: isNewFunction === (savingsType !== "N"),
    });
    const offered = offersTo(isPot).filter(({ interestPayment }) => interestPayment === interestType);
    return { savingsInterest: offered.map((offer) => makeTermOffer(offer, Number(intputAmount))) };
  },

  savViewSavingsAccount(request, context) {
    const draft = makeDraft(request, context);
    checkFields(context, { branchCode: request.header.branchCode === BRANCH });
    return {
      ...makeNewDeposit(draft, context),
      amountCoreBank: String(principalOf(draft) + termInterest(draft)),
      branchCode: draft.inviteCode ? branchOf(draft) : "",
      refId: draft.inviteCode ? REFERRER : "",
    };
  },

  savInitSavingAccount(request, context) {
    const { amount, debitAccountNo } = request.accountTrans;
    context.checkSignature(debitAccountNo, amount);
    const draft = makeDraft(request, context);
    checkFields(context, { branchCode: request.header.branchCode === branchOf(draft) });
    checkBalance(context, debitAccountNo, Number(amount));
    return openTransaction(context, otpStatusFor(context, Number(amount)), (commitRequest: RequestFields<"savSavingAccount">) => {
      checkFields(context, { sourceValue: commitRequest.header.sourceValue === debitAccountNo });
      debit(context, debitAccountNo, Number(amount));
      const deposits = depositsOf(context.store);
      const opened = { ...draft, number: nextDepositNumber(context.store) };
      deposits.push(opened);
      if (opened.interestPayment === "DK") payIn(context, debitAccountNo, termInterest(opened));
      return {
        ...makeNewDeposit(opened, context),
        accountOwner: context.store.customer.name,
        coreAccountNo: opened.number,
        followType: opened.onPaper ? "ON" : "OFF",
      };
    });
  },

  savSavingAccount: (request, context) => commit(context, request),
};

const offersTo = (isPot: boolean) => (isPot ? POT_OFFERS : TERM_OFFERS);

/** Returns the deposit that a request describes, without opening it. Refuses the request if a field is wrong. */
function makeDraft(request: OpeningRequest, context: RequestContext): Deposit {
  const { accountTrans, coreAccount, email, inviteCode } = request;
  const { say } = context;
  const isPot = coreAccount.savingsCreateType === "GG";
  const amount = Number(accountTrans.amount);
  const offer = offersTo(isPot).find(({ accountClass }) => accountClass === coreAccount.accountClass);
  if (!offer) throw new Refusal("SAV-0011", say("Quý khách chưa chọn kỳ hạn.", "Please choose a term."));
  checkOpening(request, offer, context);
  if (amount < (isPot ? MINIMUM.pot : MINIMUM.term))
    throw new Refusal("SAV-0012", say("Số tiền gửi quá nhỏ.", "This amount is too small."));
  return {
    ...makeDeposit(offer, amount),
    kind: isPot ? "GG" : "ST",
    rollsOver: coreAccount.autoRollOver === "N" ? "nothing" : coreAccount.rolloverType === "P" ? "principal" : "all",
    account: accountTrans.debitAccountNo,
    onPaper: coreAccount.followType === "ON",
    email,
    inviteCode,
    plan: coreAccount.isAutoPartialTransfer === true ? readPlan(coreAccount, offer.term, context) : undefined,
  };
}

/** Refuses the request if a field of the new deposit is wrong. */
function checkOpening(
  { header, accountTrans, coreAccount, flagEmail, email, inviteCode }: OpeningRequest,
  offer: Offer,
  context: RequestContext,
) {
  const { customer } = context.store;
  const { amount, debitAccountNo } = accountTrans;
  const { savingsCreateType, partialAccountNo, partialAmount, partialCycle, partialCycleUnit, partialDate } = coreAccount;
  const isPot = savingsCreateType === "GG";
  const rollover = `${coreAccount.autoRollOver}${coreAccount.rolloverType}`;
  checkFields(context, {
    amount: parseAmount(amount),
    debitAccountNo: isSourceValid(context, debitAccountNo),
    productCode: header.productCode === (isPot ? undefined : "CREATE_SAVINGS"),
    savingsCreateType: isPot || savingsCreateType === "ST",
    savingsClassType: coreAccount.savingsClassType === offer.interestPayment,
    savingType: coreAccount.savingType === "S",
    branchCode: coreAccount.branchCode === header.branchCode,
    custNo: coreAccount.custNo === makeIdentity(customer).customerNo,
    fullName: coreAccount.fullName === customer.name,
    // Interest can roll over only if it is paid at the end
    rolloverType: [...(offer.interestPayment === "CK" ? ["YI"] : []), "YP", "N"].includes(rollover),
    followType: ["ON", "OFF"].includes(String(coreAccount.followType)),
    flagEmail: flagEmail === "false" || (flagEmail === "true" && email !== ""),
    email: coreAccount.email === email,
    inviteCode: /^(0\d+)?$/.test(inviteCode),
    partialAccountNo: partialAccountNo === (isPot ? debitAccountNo : ""),
    partialAmount: isPot || [partialAmount, partialCycle, partialCycleUnit, partialDate].every((field) => field === ""),
  });
}

/** Returns a new deposit as the app gets it, first for the preview and then for the receipt. */
function makeNewDeposit(deposit: Deposit, context: RequestContext): NewDeposit {
  const { plan, interestPayment, term, lots, kind } = deposit;
  const principal = String(principalOf(deposit));
  return {
    // Only a term deposit paid from the bank account has both amounts
    amountSaving: kind === "ST" && findSource(context, deposit.account).type === "COREBANK" ? principal : "",
    amountEwallet: principal,
    amountInterest: interestPayment === "DK" ? String(termInterest(deposit)) : "0",
    amt: String(lots[0]?.rate),
    period: String(term.length).padStart(2, "0"),
    unitName: unitName(deposit, context.say),
    effectDate: formatDay(deposit.opened),
    expireDate: formatDay(maturityDate(deposit)),
    savingsInterestType: interestPayment,
    isAutoPartialTransfer: Boolean(plan),
    partialCycle: plan?.cycle,
    partialCycleUnit: plan?.unit,
    partialDate: plan?.day,
    partialAmount: plan?.amount,
  };
}

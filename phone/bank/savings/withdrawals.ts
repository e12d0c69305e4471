import type { RequestFields } from "../../../src/backend/functions.ts";
import { formatDay } from "../../../src/core/dates.ts";
import { checkFields, parseAmount } from "../checks.ts";
import { type Handlers, Refusal } from "../context.ts";
import { payIn } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, openTransaction, withSeparateOtpId } from "../transactions.ts";
import { branchOf, findDeposit, makeDepositRecord, PART_STEP } from "./depositRecords.ts";
import { type Deposit, depositsOf, principalOf, withdrawalToday } from "./deposits.ts";
import { dayFromToday } from "./interest.ts";

/** The bank's functions for early withdrawals from deposits. */
export const withdrawals: Handlers<"savInitializeRedeemTD" | "savCompleteRedeem"> = {
  savInitializeRedeemTD({ header, coreAccountNo }, context) {
    context.checkSignature(header.branchCode, coreAccountNo);
    const { store, say } = context;
    const withdrawn = findDeposit(context, coreAccountNo);
    checkFields(context, {
      productCode: header.productCode === "SAVINGS_REDEEM",
      branchCode: header.branchCode === branchOf(withdrawn),
    });
    if (withdrawn.borrowed > 0)
      throw new Refusal("SAV-0031", say("Tài khoản đang được cầm cố.", "A loan is secured by this deposit."));
    // The app names the amount only at the commit
    const code = otpStatusFor(context, principalOf(withdrawn));
    const opened = openTransaction(context, code, (request: RequestFields<"savCompleteRedeem">) => {
      const { redeemPart, redeemAmount } = request;
      const deposit = findDeposit(context, coreAccountNo);
      checkFields(context, {
        channel: request.channel === (deposit.channel ?? ""),
        redeemAmount: redeemPart ? canWithdrawPart(deposit, parseAmount(redeemAmount)) : redeemAmount === "",
      });
      const savings = makeDepositRecord(deposit, context);
      const amount = redeemPart ? Number(redeemAmount) : principalOf(deposit);
      const isWhole = amount >= principalOf(deposit);
      const { interest, takenBack, payout } = withdrawalToday(deposit, amount);
      const deposits = depositsOf(store);
      if (isWhole) deposits.splice(deposits.indexOf(deposit), 1);
      else for (const lot of deposit.lots) lot.amount -= amount;
      const debt = Math.min(deposit.due ?? 0, payout);
      if (deposit.due) deposit.due -= debt;
      payIn(context, debt > 0 ? store.customer.userName : deposit.account, payout - debt);
      return {
        savings,
        redeemAmount: String(isWhole ? payout : amount),
        redeemDate: formatDay(dayFromToday()),
        accruedInterest: String(interest),
        redeemInterestAmount: String(takenBack),
        totalRegressAmount: String(takenBack),
        debtAmount: String(debt),
        remainAmount: String(debt && payout - debt),
      };
    });
    return withSeparateOtpId(context, opened);
  },

  savCompleteRedeem: (request, context) => commit(context, request),
};

/** True if this part of a deposit can be withdrawn, which only flexible deposits allow. */
const canWithdrawPart = (deposit: Deposit, amount: number): boolean =>
  deposit.kind === "LH" && amount % PART_STEP === 0 && amount < principalOf(deposit);

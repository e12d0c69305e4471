import type { RequestFields } from "../../../src/backend/functions.ts";
import { formatDatePicker } from "../../../src/core/dates.ts";
import { checkFields, parseAmount } from "../checks.ts";
import { type Handlers, Refusal } from "../desk.ts";
import { payIn } from "../funds.ts";
import { otpStatusFor } from "../settings/confirming.ts";
import { commit, initiate, withSeparateOtpId } from "../transactions.ts";
import { branchOf, findDeposit, PART_STEP, recordOf } from "./depositRecords.ts";
import { type Deposit, depositsOf, principalOf, settlementToday } from "./deposits.ts";
import { dayFromToday } from "./interest.ts";

/** The bank's functions for settling a deposit. */
export const settlements: Handlers<"savInitializeRedeemTD" | "savCompleteRedeem"> = {
  savInitializeRedeemTD({ header, coreAccountNo }, desk) {
    desk.checkSignature(header.branchCode, coreAccountNo);
    const { store, say } = desk;
    const settled = findDeposit(desk, coreAccountNo);
    checkFields(desk, {
      productCode: header.productCode === "SAVINGS_REDEEM",
      branchCode: header.branchCode === branchOf(settled),
    });
    if (settled.borrowed > 0)
      throw new Refusal("SAV-0031", say("Tài khoản đang được cầm cố.", "A loan is secured by this deposit."));
    // The app names the amount only at the commit
    const code = otpStatusFor(desk, principalOf(settled));
    const initiated = initiate(desk, code, (ask: RequestFields<"savCompleteRedeem">) => {
      const { redeemPart, redeemAmount } = ask;
      const deposit = findDeposit(desk, coreAccountNo);
      checkFields(desk, {
        channel: ask.channel === (deposit.channel ?? ""),
        redeemAmount: redeemPart ? isPartOf(deposit, parseAmount(redeemAmount)) : redeemAmount === "",
      });
      const savings = recordOf(deposit, desk);
      const amount = redeemPart ? Number(redeemAmount) : principalOf(deposit);
      const isWhole = amount >= principalOf(deposit);
      const { interest, takenBack, payout } = settlementToday(deposit, amount);
      const deposits = depositsOf(store);
      if (isWhole) deposits.splice(deposits.indexOf(deposit), 1);
      else for (const lot of deposit.lots) lot.amount -= amount;
      const debt = Math.min(deposit.due ?? 0, payout);
      if (deposit.due) deposit.due -= debt;
      payIn(desk, debt > 0 ? store.customer.userName : deposit.account, payout - debt);
      return {
        savings,
        redeemAmount: String(isWhole ? payout : amount),
        redeemDate: formatDatePicker(dayFromToday()),
        accruedInterest: String(interest),
        redeemInterestAmount: String(takenBack),
        totalRegressAmount: String(takenBack),
        debtAmount: String(debt),
        remainAmount: String(debt && payout - debt),
      };
    });
    return withSeparateOtpId(desk, initiated);
  },

  savCompleteRedeem: (ask, desk) => commit(desk, ask),
};

/** True if this amount can be settled alone, which only flexible deposits allow. */
const isPartOf = (deposit: Deposit, amount: number): boolean =>
  deposit.kind === "LH" && amount % PART_STEP === 0 && amount < principalOf(deposit);

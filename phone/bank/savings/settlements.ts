import type { Ask } from "../../../src/backend/functions.ts";
import { formatDatePicker } from "../../../src/core/dates.ts";
import { amountOf, checkAgreed } from "../agreed.ts";
import { type Handlers, Refusal } from "../desk.ts";
import { payIn } from "../funds.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate, withOwnId } from "../transactions.ts";
import { branchOf, depositOf, recordOf, STEP } from "./depositRecords.ts";
import { type Deposit, depositsOf, principalOf, settledToday } from "./deposits.ts";
import { dayFromToday } from "./interest.ts";

export const settlements: Handlers<"savInitializeRedeemTD" | "savCompleteRedeem"> = {
  savInitializeRedeemTD({ header, coreAccountNo }, desk) {
    desk.checkSignature(header.branchCode, coreAccountNo);
    const { store, say } = desk;
    const settled = depositOf(desk, coreAccountNo);
    checkAgreed(desk, {
      productCode: header.productCode === "SAVINGS_REDEEM",
      branchCode: header.branchCode === branchOf(settled),
    });
    if (settled.borrowed > 0)
      throw new Refusal("SAV-0031", say("Tài khoản đang được cầm cố.", "A loan is secured by this deposit."));
    // How much of it is only said at the commit
    const code = codeFor(desk, principalOf(settled));
    const initiated = initiate(desk, code, (ask: Ask<"savCompleteRedeem">) => {
      const { redeemPart, redeemAmount } = ask;
      const deposit = depositOf(desk, coreAccountNo);
      checkAgreed(desk, {
        channel: ask.channel === (deposit.channel ?? ""),
        redeemAmount: redeemPart ? isPartOf(deposit, amountOf(redeemAmount)) : redeemAmount === "",
      });
      const savings = recordOf(deposit, desk);
      const amount = redeemPart ? Number(redeemAmount) : principalOf(deposit);
      const isWhole = amount >= principalOf(deposit);
      const { interest, takenBack, payout } = settledToday(deposit, amount);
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
    return withOwnId(desk, initiated);
  },

  savCompleteRedeem: (ask, desk) => commit(desk, ask),
};

/** Only a flexible deposit has parts. */
const isPartOf = (deposit: Deposit, amount: number): boolean =>
  deposit.kind === "LH" && amount % STEP === 0 && amount < principalOf(deposit);

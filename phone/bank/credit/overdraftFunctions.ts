import { formatDatePicker } from "../../../src/core/dates.ts";
import type { ChangedLine, Line as LineRecord } from "../../../src/credit/overdrafts/functions.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { debit, fundOf, mustHold, payIn } from "../funds.ts";
import { depositOf, recordOf as depositRecord } from "../savings/depositRecords.ts";
import { dayFromToday } from "../savings/interest.ts";
import { codeFor } from "../settings/confirming.ts";
import { commit, initiate } from "../transactions.ts";
import { availableOn, type Line, linesOf, owedAtEnd, totalUsed } from "./overdrafts.ts";

export const overdrafts: Handlers<
  | "getListOverDraft"
  | "initTransferOverdraftAccount"
  | "confirmTransferOverdraftAccount"
  | "initReceiveOverdraftAccount"
  | "confirmReceiveOverdraftAccount"
> = {
  getListOverDraft(_, desk) {
    desk.checkSignature();
    return lineList(desk);
  },

  initTransferOverdraftAccount({ accountEwallet, accountNo, ovdAmount }, desk) {
    desk.checkSignature(ovdAmount, accountEwallet, accountNo);
    const [line, amount] = [lineOf(desk, accountNo), Number(ovdAmount)];
    if (amount > line.used) throw tooMuch(desk);
    mustHold(desk, accountEwallet, amount);
    return initiate(desk, codeFor(desk, amount), () => {
      debit(desk, accountEwallet, amount);
      line.used -= amount;
      return { ...changed(line, desk), ewalletAmountAfter: String(fundOf(desk, accountEwallet).balance) };
    });
  },

  confirmTransferOverdraftAccount: (ask, desk) => commit(desk, ask),

  initReceiveOverdraftAccount({ accountEwallet, accountNo, ovdAmount }, desk) {
    desk.checkSignature(ovdAmount, accountEwallet, accountNo);
    const [line, amount] = [lineOf(desk, accountNo), Number(ovdAmount)];
    if (amount > availableOn(line)) throw tooMuch(desk);
    return initiate(desk, codeFor(desk, amount), () => {
      payIn(desk, accountEwallet, amount);
      line.used += amount;
      return { ...changed(line, desk), ovdTransfer: String(amount) };
    });
  },

  confirmReceiveOverdraftAccount: (ask, desk) => commit(desk, ask),
};

const changed = (line: Line, desk: Desk): ChangedLine => ({
  ...recordOf(line, desk),
  ovdDateCurrent: formatDatePicker(dayFromToday()),
  ovdLimitCurrent: String(line.used),
  ovdPayAmount: String(owedAtEnd(line)),
});

export function lineOf(desk: Desk, accountNo: string): Line {
  const line = linesOf(desk.store).find((one) => one.accountNo === accountNo);
  if (line) return line;
  throw new Refusal("SAV-0192", desk.say("Không tìm thấy khoản thấu chi.", "There is no such line."));
}

const tooMuch = ({ say }: Desk) => new Refusal("SAV-0193", say("Số tiền không hợp lệ.", "This amount isn't possible."));

export function lineList(desk: Desk) {
  const lines = linesOf(desk.store);
  return {
    listOverDraft: lines.map((line) => recordOf(line, desk)),
    ovdTotalUtilisation: String(totalUsed(lines)),
    coreWorkingDate: formatDatePicker(dayFromToday()),
  };
}

export function recordOf(line: Line, desk: Desk): LineRecord {
  return {
    ovdAccountNo: line.accountNo,
    ovdOwner: desk.store.customer.name,
    ovdLimit: String(line.limit),
    ovdUtilisation: String(line.used),
    ovdAvailable: String(availableOn(line)),
    ovdInterest: String(line.rate),
    ovdStartDate: formatDatePicker(line.opened),
    ovdEndDate: formatDatePicker(line.ends),
    listSavingAccount: line.deposits.map((number) => depositRecord(depositOf(desk, number), desk)),
  };
}

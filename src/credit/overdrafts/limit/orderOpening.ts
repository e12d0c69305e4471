/*
 * Has the bank open an overdraft in two requests, with a code asked for in between, and shows the
 * result on a receipt. The order record travels through the whole transaction: it supplies the
 * body of both requests, the sum in the brief and the fallback values for the receipt. The
 * receipt's last section offers to draw money from the new limit.
 */
import { runTransaction } from "../../../backend/transaction.ts";
import { withoutEmpty } from "../../../core/answer.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { amountIn, factSection } from "../../../screen/facts.ts";
import { writeReceipt } from "../../../screen/receipt.ts";
import { getText, say } from "../../../texts/texts.ts";
import { askForCodeOf, withCode } from "../../transactions.ts";
import type { Overdraft } from "../functions.ts";
import { bindDrawingOffer, drawingOffer } from "./drawingOffer.ts";
import type { OpeningHeader, PlannedOverdraft, Purpose } from "./functions.ts";

const RECEIPT = "openSuccessOverDraft";

/** The overdraft that the customer has been shown. */
export interface OpeningOrder {
  header: OpeningHeader;
  overdraft: PlannedOverdraft;
  deposits: Deposit[];
  purposes: Purpose[];
}

/**
 * Gives the callbacks to `runTransaction` and returns nothing, so whatever must happen after the
 * opening belongs in `showOpened`.
 */
export function orderOpening(order: OpeningOrder): void {
  // Shared by `ask` and `confirm`, so a field added here reaches both requests.
  const bodyOf = ({ header, deposits, overdraft, purposes }: OpeningOrder) => ({
    listAccountSaving: deposits,
    ovdAccountNo: overdraft.ovdAccountNo ?? "",
    loanPurposes: purposes,
    header,
  });
  runTransaction(order, {
    initiate: "initCreateOverDraft",
    ask: bodyOf,
    // Works on the body that `bodyOf` built: deposits "A1" and "B2" give exactly these two
    // numbers, in that order.
    signed: ({ listAccountSaving }) => listAccountSaving.map(({ accountNo }) => accountNo),
    brief: ({ overdraft }) => ({ what: getText("b.ovd.query.HMTCduoccap2"), sum: overdraft.ovdLimit }),
    handOver: askForCodeOf,
    commit: "confirmCreateOverDraft",
    // Builds the body again from the order it is given, then lets `withCode` join it with the code
    // and the answer.
    confirm: (code, opened, answer) => withCode(bodyOf(opened), code, answer),
    resultPage: RECEIPT,
    fillResult: showOpened,
  });
}

/**
 * Joins with a comma and a space, so "Travel" and "Study" become "Travel, Study". An empty list
 * gives an empty string.
 */
export const namesOf = (purposes: Purpose[]): string => purposes.map(({ name }) => name).join(", ");

function showOpened(opened: Overdraft, { overdraft: planned, purposes }: OpeningOrder): void {
  // The order of the spreads matters: the bank's answer overrides the plan, while a field removed
  // as empty leaves the planned value standing. Swapping them would show the plan even where the
  // bank decided otherwise.
  const overdraft = { ...planned, ...withoutEmpty(opened) };
  writeReceipt(RECEIPT, {
    title: getText("b.ovd.open.noticesuccess"),
    sum: { label: getText("b.ovd.query.HMTCduoccap2"), amount: amountIn(overdraft.ovdLimit) },
    sections: [
      factSection(getText("b.ovd.transfer.success.title"), [
        [getText("loanInfo.name"), overdraft.ovdOwner],
        [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
        [getText("b.ovd.query.HMTCduoccap2"), amountIn(overdraft.ovdLimit)],
        [getText("b.ovd.info.laisuatThauChi"), overdraft.ovdInterest],
        [getText("b.ovd.info.expiredDate"), overdraft.ovdEndDate],
        [getText("b.loan.open.purposeUseLoan"), namesOf(purposes)],
      ]),
      drawingOffer(notPaidOut()),
    ],
  });
  // The button exists only once the receipt is written, so binding comes last.
  bindDrawingOffer(RECEIPT);
}

const notPaidOut = () =>
  say(
    'Ngân hàng đã cấp cho Quý khách một hạn mức thấu chi. Khi cần tiền, Quý khách dùng chức năng "Rút tiền vay về Ví".',
    "The Bank has granted you a limit. Whenever you need money, draw on it into your wallet.",
  );

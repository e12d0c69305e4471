/*
 * Carries a confirmed overdraft order through a transaction of two requests, with an OTP step
 * between them, and then fills the receipt. One local function builds the body for both requests,
 * so the commit repeats the fields of the first request. The receipt combines the planned
 * overdraft with the bank's final answer, and ends with a note whose link leads on to drawing
 * money.
 */
import { runTransaction } from "../../../backend/transaction.ts";
import { withoutEmptyFields } from "../../../core/answer.ts";
import type { Deposit } from "../../../customer/deposits.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { writeReceipt } from "../../../screen/receipt.ts";
import { getText, say } from "../../../texts/texts.ts";
import { makeOtpStep, makeRequestWithOtp } from "../../transactions.ts";
import { whereToCheckLimit } from "../facts.ts";
import type { Overdraft } from "../functions.ts";
import { bindDrawingLink, drawingLinkNote } from "./drawingLink.ts";
import type { OpeningHeader, PlannedOverdraft, Purpose } from "./functions.ts";

const RECEIPT = "openSuccessOverDraft";

/** A new overdraft, as the customer confirms it. */
export interface OverdraftOrder {
  header: OpeningHeader;
  overdraft: PlannedOverdraft;
  deposits: Deposit[];
  purposes: Purpose[];
}

/**
 * Creates an overdraft that the customer has confirmed: asks them for the OTP, has the bank open it, and opens the receipt. Pass the same
 * `order` record at each tap on the confirmation's button, so that nothing is ordered twice.
 */
export function createOverdraft(order: OverdraftOrder): void {
  // Takes the order as a parameter because it runs twice, for the first request and for the
  // commit. A missing account number becomes an empty string, as the request type demands a
  // string.
  const bodyOf = ({ header, deposits, overdraft, purposes }: OverdraftOrder) => ({
    listAccountSaving: deposits,
    ovdAccountNo: overdraft.ovdAccountNo ?? "",
    loanPurposes: purposes,
    header,
  });
  runTransaction(order, {
    initiate: "initCreateOverDraft",
    makeRequest: bodyOf,
    // Reads the account numbers from the request body, so what is signed follows the deposits that
    // are sent, in the same order.
    signed: ({ listAccountSaving }) => listAccountSaving.map(({ accountNo }) => accountNo),
    summary: ({ overdraft }) => ({ title: getText("b.ovd.query.HMTCduoccap2"), sum: overdraft.ovdLimit }),
    otpStep: makeOtpStep,
    commit: "confirmCreateOverDraft",
    makeCommit: (code, opened, answer) => makeRequestWithOtp(bodyOf(opened), code, answer),
    whereToCheck: whereToCheckLimit(),
    receiptPage: RECEIPT,
    fillReceipt: writeOpeningReceipt,
  });
}

/**
 * No purposes give an empty string. A purpose without a name still takes its place, so "A" and a
 * nameless one give "A, ".
 */
export const purposeNames = (purposes: Purpose[]): string => purposes.map(({ name }) => name).join(", ");

function writeOpeningReceipt(opened: Overdraft, { overdraft: planned, purposes }: OverdraftOrder): void {
  // The later spread wins, so the bank's values replace the planned ones. Dropping empty fields
  // first keeps the plan as the fallback: if the answer has no limit, the planned limit is shown.
  const overdraft = { ...planned, ...withoutEmptyFields(opened) };
  writeReceipt(RECEIPT, {
    title: getText("b.ovd.open.noticesuccess"),
    sum: { label: getText("b.ovd.query.HMTCduoccap2"), amount: amountOrBlank(overdraft.ovdLimit) },
    sections: [
      factSection(getText("b.ovd.transfer.success.title"), [
        [getText("loanInfo.name"), overdraft.ovdOwner],
        [getText("b.ovd.query.accountNo2"), overdraft.ovdAccountNo],
        [getText("b.ovd.query.HMTCduoccap2"), amountOrBlank(overdraft.ovdLimit)],
        [getText("b.ovd.info.laisuatThauChi"), overdraft.ovdInterest],
        [getText("b.ovd.info.expiredDate"), overdraft.ovdEndDate],
        [getText("b.loan.open.purposeUseLoan"), purposeNames(purposes)],
      ]),
      drawingLinkNote(limitExplanation()),
    ],
  });
  // Has to come after `writeReceipt`, because the link is part of the note written there.
  bindDrawingLink(RECEIPT);
}

const limitExplanation = () =>
  say(
    'Ngân hàng đã cấp cho Quý khách một hạn mức thấu chi. Khi cần tiền, Quý khách dùng chức năng "Rút tiền vay về Ví".',
    "The Bank has granted you a limit. Whenever you need money, draw on it into your wallet.",
  );

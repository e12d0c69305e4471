import { runTransaction } from "../../backend/transaction.ts";
import { getTimeNow } from "../../core/dates.ts";
import type { Deposit } from "../../funds/deposits.ts";
import { amountIn } from "../../screen/lists/listRows.ts";
import { writeReceipt } from "../../screen/receipt.ts";
import { getText } from "../../texts/texts.ts";
import { infoSection } from "../creditDetail.ts";
import type { Line } from "../overdrafts/functions.ts";
import { askForCodeOf } from "../transactions.ts";
import { bindDrawingOffer, drawingOffer } from "./drawingOffer.ts";
import type { LinePurpose, OpeningHeader, PlannedLine } from "./functions.ts";

const RECEIPT = "openSuccessOverDraft";

/** The line that the customer has been shown. */
export interface LineOrder {
  header: OpeningHeader;
  line: PlannedLine;
  deposits: Deposit[];
  purposes: LinePurpose[];
}

export function openLine(order: LineOrder): void {
  const bodyOf = ({ deposits, line, purposes }: LineOrder) => ({
    listAccountSaving: deposits,
    ovdAccountNo: line.ovdAccountNo ?? "",
    loanPurposes: purposes,
  });
  runTransaction(order, {
    initiate: "initCreateOverDraft",
    ask: (opened) => ({
      ...bodyOf(opened),
      header: opened.header,
      _signature: opened.deposits.map(({ accountNo }) => accountNo),
    }),
    handOver: askForCodeOf,
    commit: "confirmCreateOverDraft",
    confirm: ({ otp, otpId, transId }, opened) => ({
      ...bodyOf(opened),
      header: { ...opened.header, transId },
      transId,
      otp,
      otpId,
    }),
    resultPage: RECEIPT,
    fillResult: showOpened,
  });
}

export const namesOf = (purposes: LinePurpose[]): string => purposes.map(({ name }) => name).join(", ");

function showOpened(line: Line, { purposes }: LineOrder): void {
  writeReceipt(RECEIPT, {
    title: getText("b.ovd.open.noticesuccess"),
    time: getTimeNow().datetimeshow,
    sum: { label: getText("b.ovd.query.HMTCduoccap2"), amount: amountIn(line.ovdLimit) },
    sections: [
      infoSection(getText("b.ovd.transfer.success.title"), [
        [getText("loanInfo.name"), line.ovdOwner],
        [getText("b.ovd.query.accountNo2"), line.ovdAccountNo],
        [getText("b.ovd.info.laisuatThauChi"), line.ovdInterest],
        [getText("b.ovd.info.expiredDate"), line.ovdEndDate],
        [getText("b.loan.open.purposeUseLoan"), namesOf(purposes)],
      ]),
      drawingOffer(),
    ],
  });
  bindDrawingOffer(RECEIPT);
}

import { runTransaction } from "../../../backend/transaction.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { safe } from "../../../core/markup.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { Source } from "../../../funds/functions.ts";
import { sourceLine } from "../../../funds/sources.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { writeReceipt } from "../../../screen/receipt.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { listSection, totalRow } from "../../creditDetail.ts";
import { makeOtpInit } from "../../transactions.ts";
import type { Advice, LoanHeader, OpenedLoan, Pledge, Purpose } from "./functions.ts";
import { signedIdsOf } from "./pledge.ts";
import { showLoanFailure } from "./refusal.ts";

const RECEIPT = "openSuccessLoanPage";

/** The loan that the customer has confirmed. */
interface LoanOrder {
  header: LoanHeader;
  total: Advice["totalLoanAmount"];
  payout: Source;
  /** The account that repays the loan on its repayment date. Undefined if no date was chosen. */
  repayment?: Source;
  pledges: Pledge[];
  purposes: Purpose[];
}

/** Opens a loan at the bank, as the customer has confirmed it: initiation, OTP, commit and receipt. */
export function orderLoan(order: LoanOrder): void {
  const headerOf = ({ header, payout: { sourceId = "", sourceType = "" } }: LoanOrder) => ({ ...header, sourceId, sourceType });
  runTransaction(order, {
    initiate: "loanInitCreateLoanAccount",
    makeRequest(loan) {
      const creditSourceId = loan.payout.sourceId ?? "";
      const debitSourceId = loan.repayment?.sourceId ?? null;
      return {
        header: headerOf(loan),
        debitSourceId,
        creditSourceId,
        loanAccounts: loan.pledges,
        loanPurposes: loan.purposes.map((purpose) => ({ ...purpose, label_item: purpose.name, value: purpose.code })),
      };
    },
    signed: ({ loanAccounts, creditSourceId, debitSourceId }) => [
      ...loanAccounts.flatMap(signedIdsOf),
      creditSourceId,
      debitSourceId,
    ],
    dialog: DIALOG_MODE.HIDDEN,
    refused: showLoanFailure,
    summary: ({ total }) => ({ what: getText("bankService.loan.open.title"), sum: total }),
    otpStep: makeOtpInit,
    commit: "loanCreateLoanAccount",
    makeCommit: ({ otp, transId }, loan) => ({ header: { ...headerOf(loan), transId }, loanAccounts: loan.pledges, otp }),
    resultPage: RECEIPT,
    fillResult({ loanDetail }, loan) {
      const opened = toArrayObject(loanDetail);
      // If the bank doesn't return the loans, they are those that it had proposed
      writeLoanReceipt(opened.length > 0 ? opened : loan.pledges, loan);
    },
  });
}

function writeLoanReceipt(loans: OpenedLoan[], { payout, purposes }: LoanOrder): void {
  const total = loans.reduce((sum, { loanAmount }) => sum + (readMoney(loanAmount) ?? Number.NaN), 0);
  const heads = headRow(
    safe`${getText("bankService.loan.open.tableth.numberContactLoan")}<br>${getText("bankService.loan.open.tableth.gotoDate")}`,
    getText("bankService.loan.open.tableth.amountLoan"),
    getText("bankService.loan.open.tableth.interestLoan"),
  );
  const rows = loans.map(({ loanContractCode, expectedEndDate, loanAmount, loanRate }) =>
    listRow({
      left: loanContractCode,
      belowLeft: expectedEndDate,
      right: amountOrBlank(loanAmount),
      belowRight: loanRate || "-",
    }),
  );
  const inAll = say("Tổng số tiền vay (VNÐ)", "Total borrowed (VND)");
  writeReceipt(RECEIPT, {
    title: getText("b.loan.open.success"),
    sum: { label: inAll, amount: amountOrBlank(total) },
    sections: [
      factSection(say("Thông tin khoản vay của Quý Khách hàng như sau:", "Your loan is as follows:"), [
        [getText("bankService.loan.open.person"), user().customer.customerName ?? ""],
        [getText("b.loan.open.purposeUseLoan"), purposes.at(-1)?.name],
        [say("Tài khoản giải ngân", "Paid into"), sourceLine(payout)],
      ]),
      listSection(getText("bankService.loan.open.infosLoan"), heads, ...rows, totalRow(inAll, total)),
    ],
  });
}

import { runTransaction } from "../../../backend/transaction.ts";
import { DIALOG_MODE } from "../../../core/constants.ts";
import { safe } from "../../../core/markup.ts";
import { toArray } from "../../../core/values.ts";
import type { Source } from "../../../funds/functions.ts";
import { sourceLine } from "../../../funds/sources.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import { amountOrBlank, factSection } from "../../../screen/facts.ts";
import { headRow, listRow } from "../../../screen/lists/listRows.ts";
import { writeReceipt } from "../../../screen/receipt.ts";
import { user } from "../../../session/user.ts";
import { getText, say } from "../../../texts/texts.ts";
import { listSection, totalRow } from "../../creditDetail.ts";
import { makeOtpStep } from "../../transactions.ts";
import type { Advice, LoanHeader, OpenedLoan, Pledge, Purpose } from "./functions.ts";
import { idsToSign } from "./pledge.ts";
import { showLoanFailure } from "./refusal.ts";

const RECEIPT = "openSuccessLoanPage";

/** A new loan, as the customer confirms it. */
interface LoanOrder {
  header: LoanHeader;
  total: Advice["totalLoanAmount"];
  payoutAccount: Source;
  /** The account that repays the loan on its repayment date. Undefined if no date was chosen. */
  repaymentAccount?: Source;
  pledges: Pledge[];
  purposes: Purpose[];
}

/** Creates a loan that the customer has confirmed: asks them for the OTP, has the bank pay out the money, and opens the receipt. */
export function createLoan(order: LoanOrder): void {
  const headerOf = ({ header, payoutAccount: { sourceId = "", sourceType = "" } }: LoanOrder) => ({
    ...header,
    sourceId,
    sourceType,
  });
  runTransaction(order, {
    initiate: "loanInitCreateLoanAccount",
    makeRequest(loan) {
      const creditSourceId = loan.payoutAccount.sourceId ?? "";
      const debitSourceId = loan.repaymentAccount?.sourceId ?? null;
      return {
        header: headerOf(loan),
        debitSourceId,
        creditSourceId,
        loanAccounts: loan.pledges,
        loanPurposes: loan.purposes.map((purpose) => ({ ...purpose, label_item: purpose.name, value: purpose.code })),
      };
    },
    signed: ({ loanAccounts, creditSourceId, debitSourceId }) => [
      ...loanAccounts.flatMap(idsToSign),
      creditSourceId,
      debitSourceId,
    ],
    dialog: DIALOG_MODE.HIDDEN,
    initiateFailed: showLoanFailure,
    summary: ({ total }) => ({ title: getText("bankService.loan.open.title"), sum: total }),
    otpStep: makeOtpStep,
    commit: "loanCreateLoanAccount",
    makeCommit: ({ otp, transId }, loan) => ({ header: { ...headerOf(loan), transId }, loanAccounts: loan.pledges, otp }),
    receiptPage: RECEIPT,
    fillReceipt({ loanDetail }, loan) {
      const opened = toArray(loanDetail);
      // If the bank doesn't return the loans, they are those that it had proposed
      writeLoanReceipt(opened.length > 0 ? opened : loan.pledges, loan);
    },
  });
}

function writeLoanReceipt(loans: OpenedLoan[], { payoutAccount, purposes }: LoanOrder): void {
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
  const totalLabel = say("Tổng số tiền vay (VNÐ)", "Total borrowed (VND)");
  writeReceipt(RECEIPT, {
    title: getText("b.loan.open.success"),
    sum: { label: totalLabel, amount: amountOrBlank(total) },
    sections: [
      factSection(say("Thông tin khoản vay của Quý Khách hàng như sau:", "Your loan is as follows:"), [
        [getText("bankService.loan.open.person"), user().customer.customerName ?? ""],
        [getText("b.loan.open.purposeUseLoan"), purposes.at(-1)?.name],
        [say("Tài khoản giải ngân", "Paid into"), sourceLine(payoutAccount)],
      ]),
      listSection(getText("bankService.loan.open.infosLoan"), heads, ...rows, totalRow(totalLabel, total)),
    ],
  });
}

import { toSafeHtml } from "../../core/markup.ts";
import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { amountOrBlank, type Fact, factSection } from "../../screen/facts.ts";
import { getText } from "../../texts/texts.ts";
import { depositSection, openDetailPage } from "../creditDetail.ts";
import { type CreditItem, openCreditList } from "../creditList.ts";
import type { CoreLoan } from "./functions.ts";
import { openCoreList } from "./inquiry.ts";

const PAGE = "listInfoLoan";

/** Opens the list of the customer's loans and overdrafts, from branches and from the app. A tap on one opens its details. */
export const openCoreLoans = (service: Service): void =>
  openCoreList(
    {
      fn: "cqLoanQueryInfo",
      view: "view/bank-service/CreditInfo/LoanInfo",
      page: PAGE,
      show({ object, totalAmount }) {
        const loans = toArray(object);
        const from = (channel: string) => loans.filter((loan) => loan.channel === channel);
        openCreditList(PAGE, {
          customerName: loans[0]?.customerName,
          items: [
            ...from("TELLER").map((loan, i) => makeItem(loan, i === 0 ? getText("loanInfo.info_20") : undefined)),
            ...from("PNONLINE").map((loan, i) => makeItem(loan, i === 0 ? getText("loanInfo.info_21") : undefined)),
          ],
          note: toSafeHtml(getText("loanInfo.note1")),
          emptyText: loans.length > 0 ? "" : getText("loanInfo.nullData"),
          total: { label: getText("loanInfo.info_22_total"), amount: totalAmount },
        });
      },
    },
    service,
  );

const makeItem = (loan: CoreLoan, heading?: string): CreditItem => {
  const { owed, rate } = figuresOf(loan);
  return {
    heading,
    numberLabel: getText("loanInfo.account"),
    number: loan.accountNo,
    amountLabel: getText("loanInfo.availabel"),
    amount: owed,
    facts: [
      [getText("loanInfo.rate"), isOverdraft(loan) ? rate : rate || "_"],
      [getText("loanInfo.endDate"), loan.expireDate],
    ],
    open: () => openLoanDetails(loan),
  };
};

/** True for an overdraft among the loans. Its amounts and rate are in other fields. */
const isOverdraft = ({ lineCode }: CoreLoan) => lineCode === "SL000064";

const figuresOf = (loan: CoreLoan) =>
  isOverdraft(loan)
    ? { owed: loan.usedAmount, rate: loan.odInterest, granted: loan.totalOdAmount }
    : { owed: loan.principalOutAmount, rate: loan.interestRate, granted: loan.financeAmount };

function openLoanDetails(loan: CoreLoan): void {
  const isFromBranch = loan.channel === "TELLER";
  const deposits = isFromBranch ? [] : toArray(loan.savCoreAccount2);
  const titles = { amount: getText("loanInfo.amountVND"), rate: getText("loanInfo.interest") };
  openDetailPage(
    "detailInfoLoan",
    ...(deposits.length > 0 ? [depositSection(getText("loanInfo.amountSavings"), deposits, titles)] : []),
    factSection(getText("loanInfo.infoLoan"), isFromBranch ? branchLoanFacts(loan) : appLoanFacts(loan)),
  );
}

function branchLoanFacts(loan: CoreLoan): Fact[] {
  const { owed, rate, granted } = figuresOf(loan);
  return [
    [getText("loanInfo.account"), loan.accountNo],
    [getText("loanInfo.numberCredit"), loan.contactNo],
    [getText("loanInfo.info1"), loan.altAccNo],
    [getText(isOverdraft(loan) ? "loanInfo.info_15" : "loanInfo.info2"), amountOrBlank(granted)],
    [getText("loanInfo.rate"), rate],
    [getText("loanInfo.info_3"), loan.penalRate],
    [getText("loanInfo.info_4"), loan.penalInt],
    [getText("loanInfo.info_5"), loan.startDate],
    [getText("loanInfo.endDate"), loan.expireDate],
    [getText("loanInfo.availabel"), amountOrBlank(owed)],
    [getText("loanInfo.info_6"), amountOrBlank(loan.accruedAmount)],
    [getText("loanInfo.info_7"), amountOrBlank(loan.prinLateAmount)],
    [getText("loanInfo.info_8"), amountOrBlank(loan.interestLateAmount)],
    [getText("loanInfo.info_9"), amountOrBlank(loan.penaltyPrinAmount)],
    [getText("loanInfo.info_10"), amountOrBlank(loan.penaltyInterestAmount)],
    [getText("loanInfo.info_11"), loan.nextPrinDate],
    [getText("loanInfo.info_12"), amountOrBlank(loan.nextPrinAmount)],
    [getText("loanInfo.info_13"), amountOrBlank(loan.nextMainAmount)],
    [getText("loanInfo.info_14"), amountOrBlank(loan.totalNextAmount)],
  ];
}

function appLoanFacts(loan: CoreLoan): Fact[] {
  const { owed, rate, granted } = figuresOf(loan);
  return [
    [getText("loanInfo.account"), loan.accountNo],
    [getText("loanInfo.info_15"), amountOrBlank(granted)],
    [getText("loanInfo.info_16"), rate],
    [getText("loanInfo.info_17"), loan.startDate],
    [getText("loanInfo.info_18"), loan.expireDate],
    [getText("loanInfo.info_19"), amountOrBlank(owed)],
  ];
}

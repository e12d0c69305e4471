import { toArray } from "../../../core/values.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { requireAmountField, requireBalance, requireSource } from "../../bills/typedAmount.ts";
import { makeCommitRequest, makePayFunction, makePaymentHeader } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import { type Choice, type ChoiceWithSource, type Flow, makeEmptyProvider, type PageFlow } from "../../flow.ts";
import { formConfirmationRows, joinFieldSteps, makeFormResult, openWithFields, readFormFields } from "../../form/form.ts";
import type { Provider } from "../../functions.ts";
import { joinSteps } from "../../steps.ts";

/** Payments to a lottery company, as transfers to its bank account. The customer has to pick the company on the page. */
export const lotteryCompany: BillerDefinition = {
  view: "view/payment/south-lottery",
  page: "payLotteryQueryPage",
  fetchProviders: fetchCompanies,
  open: openWithoutCompany,
  readForm: (flow) => makeFormResult(flow, "", readFormFields(flow)),
  choose: joinSteps(
    requireCompany,
    requireSource,
    joinFieldSteps({ amount: requireAmountField("amount", () => getText("p.amountNull")), description: requireMessage }),
    requireBalance,
    takeAllBills,
  ),
  completeChoice: fetchHolder,
  hasNoPromotions: true,
  confirmationRows: formConfirmationRows,
  codeLabel: () => getText("common.account_no"),
  pay: makePayFunction({
    initiate: "initTransactionTransfer",
    makeRequest(payment) {
      const { sourceObjectNumber: debitAccountNo, receiveAccount: creditAccountNo, totalAmount: amount, description } = payment;
      return {
        header: { ...makePaymentHeader(payment), businessProcess: "" },
        accountTrans: { debitAccountNo, creditAccountNo, inputType: "", inputValue: "", toUserName: "", amount, description },
        ...(payment.billCustomAmount === "1" && { inputAmount: amount }),
      };
    },
    signed: ({ accountTrans }) => [accountTrans.debitAccountNo, accountTrans.creditAccountNo, accountTrans.amount],
    commit: "transferEwalletToBank",
    makeCommit: makeCommitRequest,
  }),
};

/** Asks the bank for the lottery companies with their account numbers. */
function fetchCompanies(
  { visit, categoryCode }: PageFlow,
  done: (companies: Provider[]) => void,
  failed?: (refusal?: object) => void,
): void {
  visit.ask(
    "getLotteryAccountInfos",
    { header: { categoryCode } },
    {
      topic: "provider",
      failed,
      done: ({ lotteryAccountInfos }) =>
        done(
          toArray(lotteryAccountInfos).map(({ companyName, accountNo = "", ...company }) => ({
            ...company,
            providerName: companyName,
            accountNo: accountNo.replace(/\D/g, ""),
          })),
        ),
    },
  );
}

/** Opens the page without a company, even if native has named one, as its account number is missing then. */
function openWithoutCompany(flow: PageFlow, show: () => void): void {
  flow.provider = makeEmptyProvider();
  openWithFields("amount", "description")(flow, show);
}

/** Requires a company, and takes its account number as the payee. The company's code isn't sent to the bank. */
function requireCompany(choice: Choice): Choice {
  const { provider } = choice;
  const { accountNo } = provider;
  if (!accountNo) return { ...choice, problem: getText("s.selectProvider") };
  return { ...choice, provider: { ...provider, providerCode: "" }, receiveAccount: accountNo, inputValue: accountNo };
}

function requireMessage(choice: Choice): Choice {
  const description = String(choice.result.bills[0]?.description ?? "");
  if (description) return { ...choice, description };
  return { ...choice, problem: getText("bankService.time.chuaNhapLoiNhan"), field: "description" };
}

/** Asks the bank for the message as it will be sent and for the account's holder, and adds both to the choice. */
function fetchHolder({ visit, categoryCode }: Flow, choice: ChoiceWithSource, done: (choice: ChoiceWithSource) => void): void {
  const { source, receiveAccount: creditAccountNo, description: text = "" } = choice;
  const { sourceType, sourceId, sourceObjectNumber: debitAccountNo } = source;
  const message = { message: text, creditNumber: creditAccountNo, debitAccountNo };
  visit.ask(
    "checkMessage",
    { header: { categoryCode, sourceType, sourceId }, ...message },
    {
      topic: "fee",
      done({ checkStatus, messageResponse }) {
        const description = messageResponse || text;
        visit.ask(
          "getCorebankCreditInfo",
          { header: { categoryCode }, ...message },
          {
            topic: "fee",
            done({ creditName: creditAccountName }) {
              const bill = { message: text, description: text, descriptionView: description, creditAccountNo, creditAccountName };
              done({ ...choice, description, bills: [{ ...bill, checkStatus }] });
            },
          },
        );
      },
    },
  );
}

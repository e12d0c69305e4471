import { toArrayObject } from "../../../core/values.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { requireAmountField, requireBalance, requireSource } from "../../bills/typedAmount.ts";
import { makeCommitRequest, makePayFunction, makePaymentHeader } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import { type Choice, type ChoiceWithSource, type Flow, noProvider, type PageFlow } from "../../flow.ts";
import { formConfirmationRows, makeFormResult, openWithEntries, readFields, stepsForAskedColumns } from "../../form/form.ts";
import type { Provider } from "../../functions.ts";
import { chainSteps } from "../../steps.ts";

/** Money for a lottery company, as a transfer to its bank account. The customer has to pick the company on the page. */
export const lotteryCompany: BillerDefinition = {
  view: "view/payment/south-lottery",
  page: "payLotteryQueryPage",
  askProviders: fetchCompanies,
  open: openWithoutCompany,
  readForm: (flow) => makeFormResult(flow, "", readFields(flow)),
  choose: chainSteps(
    requireCompany,
    requireSource,
    stepsForAskedColumns({ amount: requireAmountField("amount", () => getText("p.amountNull")), description: requireMessage }),
    requireBalance,
    takeAllBills,
  ),
  inquire: fetchAccountHolder,
  hasNoPromotions: true,
  confirmedRows: formConfirmationRows,
  codeName: () => getText("common.account_no"),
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

/** Loads the lottery companies with their account numbers. */
function fetchCompanies(
  { visit, categoryCode }: PageFlow,
  done: (companies: Provider[]) => void,
  failed?: (refusal?: object) => void,
): void {
  visit.ask(
    "getLotteryAccountInfos",
    { header: { categoryCode } },
    {
      about: "provider",
      failed,
      done: ({ lotteryAccountInfos }) =>
        done(
          toArrayObject(lotteryAccountInfos).map(({ companyName, accountNo = "", ...company }) => ({
            ...company,
            providerName: companyName,
            accountNo: accountNo.replace(/\D/g, ""),
          })),
        ),
    },
  );
}

/** Opens the page without the provider that it was opened with, which has no account number. */
function openWithoutCompany(flow: PageFlow, show: () => void): void {
  flow.provider = noProvider();
  openWithEntries("amount", "description")(flow, show);
}

/** Requires a company, and takes its account number as the payee. Its code isn't sent, as it only serves to find its guide or its page. */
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

/** Adds to a choice what the bank says of the transfer: the message as it will be sent, and who holds the account. */
function fetchAccountHolder(
  { visit, categoryCode }: Flow,
  choice: ChoiceWithSource,
  done: (choice: ChoiceWithSource) => void,
): void {
  const { source, receiveAccount: creditAccountNo, description: typed = "" } = choice;
  const { sourceType, sourceId, sourceObjectNumber: debitAccountNo } = source;
  const message = { message: typed, creditNumber: creditAccountNo, debitAccountNo };
  visit.ask(
    "checkMessage",
    { header: { categoryCode, sourceType, sourceId }, ...message },
    {
      about: "fee",
      done({ checkStatus, messageResponse }) {
        const description = messageResponse || typed;
        visit.ask(
          "getCorebankCreditInfo",
          { header: { categoryCode }, ...message },
          {
            about: "fee",
            done({ creditName: creditAccountName }) {
              const known = {
                message: typed,
                description: typed,
                descriptionView: description,
                creditAccountNo,
                creditAccountName,
              };
              done({ ...choice, description, bills: [{ ...known, checkStatus }] });
            },
          },
        );
      },
    },
  );
}

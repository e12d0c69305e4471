import { escapeText, removeAccents, unescapeText } from "../../../src/core/values.ts";
import type { LotteryAccount } from "../../../src/payment/billers/lottery/functions.ts";
import { checkFields, isSourceValid } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { findQuote } from "../fees.ts";
import { perCustomer } from "../store.ts";
import { commit } from "../transactions.ts";
import { openPayment } from "./payment.ts";
import { type ProviderTexts, translateProvider } from "./providerTexts.ts";

const ACCOUNTS: (Omit<LotteryAccount, keyof ProviderTexts> & ProviderTexts & { accountNo: string; holder: string })[] = [
  {
    companyName: "Xổ số Kiến thiết Rạch Giá",
    accountNo: "0070-1234-5678",
    holder: "CTY XSKT RACH GIA",
    providerCode: "XSRG",
    description: ["Trả thưởng hằng ngày", "Pays out prizes every day"],
    icon: "ic/ticket.svg",
  },
  {
    companyName: "Xổ số Kiến thiết Bến Lức",
    accountNo: "0070 8765 4321",
    holder: "CTY XSKT BEN LUC",
    inputType: "1",
    icon: "ic/ticket.svg",
    note: ["Ghi rõ mã đại lý trong lời nhắn.", "Write the agent's code in the message."],
  },
];

/** The bank's functions for payments into the accounts of lottery companies. */
export const lotteryCompanies: Handlers<
  "getLotteryAccountInfos" | "checkMessage" | "getCorebankCreditInfo" | "initTransactionTransfer" | "transferEwalletToBank"
> = {
  getLotteryAccountInfos: (_, context) => ({
    lotteryAccountInfos: ACCOUNTS.map(({ holder, ...account }) => translateProvider(context, account)),
  }),

  checkMessage({ message, creditNumber, debitAccountNo }, context) {
    holderOf(context, creditNumber);
    const typed = unescapeText(message);
    checkFields(context, {
      debitAccountNo: isSourceValid(context, debitAccountNo),
      providerCode: !context.header.providerCode,
      message: message === escapeText(typed.trim()) && typed.length <= 70,
    });
    if (/[@#$]/.test(typed))
      throw new Refusal("MSG-01", context.say("Lời nhắn có ký tự lạ.", "The message holds strange signs."));
    // Banks write messages in capitals without accents
    const messageResponse = escapeText(removeAccents(typed).toUpperCase());
    approvedMessagesOf(context.store).add(messageResponse);
    return { checkStatus: "OK", messageResponse };
  },

  getCorebankCreditInfo: ({ creditNumber }, context) => ({ creditName: holderOf(context, creditNumber) }),

  initTransactionTransfer({ header, accountTrans, inputAmount }, context) {
    const { debitAccountNo, creditAccountNo, description = "" } = accountTrans;
    const amount = Number(accountTrans.amount);
    context.checkSignature(debitAccountNo, creditAccountNo, amount);
    holderOf(context, creditAccountNo);
    checkFields(context, {
      providerCode: header.providerCode === "",
      businessProcess: header.businessProcess === "",
      accountTrans: [accountTrans.inputType, accountTrans.inputValue, accountTrans.toUserName].every((text) => text === ""),
      description: approvedMessagesOf(context.store).has(description),
      inputAmount: inputAmount === (findAccount(creditAccountNo)?.inputType === "1" ? amount : undefined),
    });
    return openPayment(context, { quote: findQuote(context, amount, "total"), debitAccountNo, customerCode: creditAccountNo });
  },

  transferEwalletToBank(request, context) {
    context.checkSignature();
    return commit(context, request);
  },
};

/** Returns the messages that the bank has approved for a customer, as it writes them. */
const approvedMessagesOf = perCustomer(() => new Set<string>());

const findAccount = (number: string) => ACCOUNTS.find(({ accountNo }) => accountNo.replace(/\D/g, "") === number);

/** Returns the name of an account's holder. Refuses the request if there is no such account. */
function holderOf({ say }: RequestContext, number: string): string {
  const account = findAccount(number);
  if (!account) throw new Refusal("ACC-01", say("Không có tài khoản này.", "There is no such account."));
  return account.holder;
}

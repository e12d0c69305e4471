import { escapeText, removeUnicode, unEscape } from "../../../src/core/values.ts";
import type { LotteryAccount } from "../../../src/payment/billers/lottery/functions.ts";
import { checkFields, isSource } from "../checks.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { findQuote } from "../fees.ts";
import { perCustomer } from "../store.ts";
import { commit } from "../transactions.ts";
import { type CompanyTexts, translateCompany } from "./companyTexts.ts";
import { openPayment } from "./payment.ts";

const ACCOUNTS: (Omit<LotteryAccount, keyof CompanyTexts> & CompanyTexts & { accountNo: string; holder: string })[] = [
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
  getLotteryAccountInfos: (_, desk) => ({
    lotteryAccountInfos: ACCOUNTS.map(({ holder, ...account }) => translateCompany(desk, account)),
  }),

  checkMessage({ message, creditNumber, debitAccountNo }, desk) {
    holderOf(desk, creditNumber);
    const typed = unEscape(message);
    checkFields(desk, {
      debitAccountNo: isSource(desk, debitAccountNo),
      providerCode: !desk.header.providerCode,
      message: message === escapeText(typed.trim()) && typed.length <= 70,
    });
    if (/[@#$]/.test(typed)) throw new Refusal("MSG-01", desk.say("Lời nhắn có ký tự lạ.", "The message holds strange signs."));
    // Banks write messages in capitals without accents
    const messageResponse = escapeText(removeUnicode(typed).toUpperCase());
    approvedMessagesOf(desk.store).add(messageResponse);
    return { checkStatus: "OK", messageResponse };
  },

  getCorebankCreditInfo: ({ creditNumber }, desk) => ({ creditName: holderOf(desk, creditNumber) }),

  initTransactionTransfer({ header, accountTrans, inputAmount }, desk) {
    const { debitAccountNo, creditAccountNo, description = "" } = accountTrans;
    const amount = Number(accountTrans.amount);
    desk.checkSignature(debitAccountNo, creditAccountNo, amount);
    holderOf(desk, creditAccountNo);
    checkFields(desk, {
      providerCode: header.providerCode === "",
      businessProcess: header.businessProcess === "",
      accountTrans: [accountTrans.inputType, accountTrans.inputValue, accountTrans.toUserName].every((text) => text === ""),
      description: approvedMessagesOf(desk.store).has(description),
      inputAmount: inputAmount === (findAccount(creditAccountNo)?.inputType === "1" ? amount : undefined),
    });
    return openPayment(desk, { quote: findQuote(desk, amount, "total"), debitAccountNo, customerCode: creditAccountNo });
  },

  transferEwalletToBank(ask, desk) {
    desk.checkSignature();
    return commit(desk, ask);
  },
};

/** Returns the messages that the bank has approved for a customer, as it writes them. */
const approvedMessagesOf = perCustomer(() => new Set<string>());

const findAccount = (number: string) => ACCOUNTS.find(({ accountNo }) => accountNo.replace(/\D/g, "") === number);

/** Returns the name of an account's holder. Refuses the request if there is no such account. */
function holderOf({ say }: Desk, number: string): string {
  const account = findAccount(number);
  if (!account) throw new Refusal("ACC-01", say("Không có tài khoản này.", "There is no such account."));
  return account.holder;
}

import { escapeText, removeUnicode, unEscape } from "../../../src/core/values.ts";
import type { LotteryAccount } from "../../../src/payment/billers/lottery/functions.ts";
import { checkAgreed, isSource } from "../agreed.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { quoteFor } from "../fees.ts";
import { part } from "../store.ts";
import { commit } from "../transactions.ts";
import { openPayment } from "./payment.ts";
import { type Told, told } from "./told.ts";

const ACCOUNTS: (Omit<LotteryAccount, keyof Told> & Told & { accountNo: string; holder: string })[] = [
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

export const lotteryCompanies: Handlers<
  "getLotteryAccountInfos" | "checkMessage" | "getCorebankCreditInfo" | "initTransactionTransfer" | "transferEwalletToBank"
> = {
  getLotteryAccountInfos: (_, desk) => ({
    lotteryAccountInfos: ACCOUNTS.map(({ holder, ...account }) => told(desk, account)),
  }),

  checkMessage({ message, creditNumber, debitAccountNo }, desk) {
    holderOf(desk, creditNumber);
    const typed = unEscape(message);
    checkAgreed(desk, {
      debitAccountNo: isSource(desk, debitAccountNo),
      providerCode: !desk.header.providerCode,
      message: message === escapeText(typed.trim()) && typed.length <= 70,
    });
    if (/[@#$]/.test(typed)) throw new Refusal("MSG-01", desk.say("Lời nhắn có ký tự lạ.", "The message holds strange signs."));
    // As banks write it: capitals without accents
    const messageResponse = escapeText(removeUnicode(typed).toUpperCase());
    passed(desk.store).add(messageResponse);
    return { checkStatus: "OK", messageResponse };
  },

  getCorebankCreditInfo: ({ creditNumber }, desk) => ({ creditName: holderOf(desk, creditNumber) }),

  initTransactionTransfer({ header, accountTrans, inputAmount }, desk) {
    const { debitAccountNo, creditAccountNo, description = "" } = accountTrans;
    const amount = Number(accountTrans.amount);
    desk.checkSignature(debitAccountNo, creditAccountNo, amount);
    holderOf(desk, creditAccountNo);
    checkAgreed(desk, {
      providerCode: header.providerCode === "",
      businessProcess: header.businessProcess === "",
      accountTrans: [accountTrans.inputType, accountTrans.inputValue, accountTrans.toUserName].every((text) => text === ""),
      description: passed(desk.store).has(description),
      inputAmount: inputAmount === (accountOf(creditAccountNo)?.inputType === "1" ? amount : undefined),
    });
    return openPayment(desk, { quote: quoteFor(desk, amount, "total"), debitAccountNo, customerCode: creditAccountNo });
  },

  transferEwalletToBank(ask, desk) {
    desk.checkSignature();
    return commit(desk, ask);
  },
};

/** Messages as the bank has let them pass. */
const passed = part(() => new Set<string>());

const accountOf = (number: string) => ACCOUNTS.find(({ accountNo }) => accountNo.replace(/\D/g, "") === number);

function holderOf({ say }: Desk, number: string): string {
  const account = accountOf(number);
  if (!account) throw new Refusal("ACC-01", say("Không có tài khoản này.", "There is no such account."));
  return account.holder;
}

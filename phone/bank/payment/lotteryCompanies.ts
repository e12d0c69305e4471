import type { LotteryAccount } from "../../../src/payment/billers/lottery/functions.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { quoteFor } from "../fees.ts";
import { debit, mustHold } from "../funds.ts";
import { commit, initiate } from "../transactions.ts";
import { type Told, told } from "./told.ts";

const ACCOUNTS: (Omit<LotteryAccount, keyof Told> & Told & { accountNo: string; holder: string })[] = [
  {
    companyName: "Xổ số Kiến thiết Rạch Giá",
    accountNo: "0070-1234-5678",
    holder: "CTY XSKT RACH GIA",
    description: ["Trả thưởng hằng ngày", "Pays out prizes every day"],
    icon: "ic/ticket.svg",
  },
  {
    companyName: "Xổ số Kiến thiết Bến Lức",
    accountNo: "0070 8765 4321",
    holder: "CTY XSKT BEN LUC",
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

  checkMessage({ message }, { say }) {
    if (/[@#$]/.test(message)) throw new Refusal("MSG-01", say("Lời nhắn có ký tự lạ.", "The message holds strange signs."));
    // As banks write it: capitals without accents
    const plain = message.normalize("NFD").replace(/\p{M}/gu, "").replaceAll("đ", "d").replaceAll("Đ", "D");
    return { checkStatus: "OK", messageResponse: plain.toUpperCase() };
  },

  getCorebankCreditInfo: ({ creditNumber }, desk) => ({ creditName: holderOf(desk, creditNumber) }),

  initTransactionTransfer({ header, accountTrans: { debitAccountNo, creditAccountNo, amount } }, desk) {
    desk.checkSignature(debitAccountNo, creditAccountNo, amount);
    holderOf(desk, creditAccountNo);
    mustHold(desk, debitAccountNo, amount);
    return initiate(desk, quoteFor(desk, header.categoryCode, amount).otpStatus, () => {
      debit(desk, debitAccountNo, amount);
      return { paymentStatus: "E" };
    });
  },

  transferEwalletToBank(ask, desk) {
    desk.checkSignature();
    return commit(desk, ask);
  },
};

function holderOf({ say }: Desk, number: string): string {
  const account = ACCOUNTS.find(({ accountNo }) => accountNo.replace(/\D/g, "") === number);
  if (!account) throw new Refusal("ACC-01", say("Không có tài khoản này.", "There is no such account."));
  return account.holder;
}

import type { StatementLine } from "../../../src/accounts/functions.ts";
import { formatDate, getDateBefore } from "../../../src/core/dates.ts";
import { identityOf } from "../customerFiles.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { type Fund, part } from "../store.ts";

interface Entry {
  at: Date;
  amount: number;
  balance: number;
  text: string;
}

/** What had moved on the customer's account before the phone was started: days ago, amount, and the words of the bank. */
const EARLIER: [daysAgo: number, amount: number, text: string][] = [
  [1, 18_500_000, "Luong thang Cong ty Hai Dang"],
  [2, -402_000, "Thanh toan tien dien PD0100234567"],
  [4, -50_000_000, "Gui tiet kiem 060012345678"],
  [5, 185_000, "TRAN QUOC BAO chuyen tien an trua"],
  [7, -2_000_000, "Nap tien vi Pennivo"],
  [9, -1_250_000, "Rut tien tai ATM 12 pho Sao Mai"],
  [12, -640_000, "Thanh toan the tai Nha sach Ban Mai"],
  [16, 3_000_000, "LE THU HA tra tien"],
  [21, -4_800_000, "Chuyen tien thue nha"],
  [24, -275_000, "Thanh toan internet LS0243812356"],
  [29, -1_100_000, "Hoc phi trung tam Anh ngu"],
  [31, 18_500_000, "Luong thang Cong ty Hai Dang"],
  [38, -380_000, "Thanh toan tien nuoc"],
];

const earlier = part(({ funds }) => {
  const account = funds.find(({ type }) => type === "COREBANK");
  const first = account?.moves[0];
  let balance = first ? first.balance - first.amount : (account?.balance ?? 0);
  return EARLIER.map(([daysAgo, amount, text]): Entry => {
    const entry = { at: getDateBefore(daysAgo), amount, balance, text };
    balance -= amount;
    return entry;
  });
});

export const accounts: Handlers<"getCustomer" | "getListCoreAccount" | "getListStatement"> = {
  getCustomer: (_, { store }) => ({ customer: identityOf(store.customer) }),

  getListCoreAccount({ iGetCoreBalance }, desk) {
    desk.checkSignature();
    const { store, say } = desk;
    const held = store.funds.filter(({ type }) => type === "COREBANK");
    if (held.length === 0) throw new Refusal("NOTFOUND", say("Không tìm thấy tài khoản.", "There is no account."));
    return {
      coreAccount: held.map(({ number, balance }) => ({
        accountNo: number,
        primaryAccount: "1",
        status: "A",
        verifyStatus: store.customer.isUnverified ? "N" : "P",
        availBalance: iGetCoreBalance === "1" ? String(balance) : undefined,
      })),
    };
  },

  getListStatement({ accountNo, recordNumber, fromDate, toDate }, desk) {
    desk.checkSignature(accountNo);
    const account = desk.store.funds.find(({ number }) => number === accountNo);
    if (!account) throw new Refusal("ZLV-0052", desk.say("Không tìm thấy tài khoản.", "There is no such account."));
    const entries = entriesOf(account, desk);
    const [from, to] = [fromDate, toDate].map(dayNumber);
    const asked = recordNumber
      ? entries.slice(0, Number(recordNumber))
      : entries.filter(({ at }) => between(dayNumber(formatDate(at, "dd/MM/yyyy")), from, to));
    return { listStatement: asked.map(lineOf) };
  },
};

/** The latest first. */
function entriesOf({ moves }: Fund, { store, say }: Desk): Entry[] {
  const text = (amount: number) => (amount < 0 ? say("Giao dich tren Moravo", "Paid on Moravo") : say("Nhan tien", "Received"));
  return [...moves.map((move) => ({ ...move, text: text(move.amount) })).reverse(), ...earlier(store)];
}

const lineOf = ({ at, amount, balance, text }: Entry): StatementLine => ({
  txnDate: formatDate(at, "dd/MM/yyyy"),
  txnAmount: String(Math.abs(amount)),
  debitCreditIndicator: amount < 0 ? "D" : "C",
  afterBalance: String(balance),
  description: text,
});

/** 24/12/2026 as 20261224, so that days compare. The day may lack its zero. */
function dayNumber(text = ""): number {
  const [day, month, year] = text.split("/").map(Number);
  return (year ?? 0) * 10_000 + (month ?? 0) * 100 + (day ?? 0);
}

const between = (day: number, from = 0, to = 0) => from <= day && day <= to;

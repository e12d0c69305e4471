import type { Source } from "../../src/funds/functions.ts";
import { type Desk, type Handlers, Refusal } from "./desk.ts";
import type { Fund } from "./store.ts";

export const funds: Handlers<"getListSourceAccountLink" | "getBalanceAmount" | "getCustomerAccount"> = {
  getListSourceAccountLink({ header }, desk) {
    const sources = desk.store.funds.map((fund) => sourceOf(fund, desk));
    return { sourceAccountList: header.productCode === "WITHDRAWAL_LOAN" ? sources.flatMap(forLoans) : sources };
  },

  getBalanceAmount({ sourceObjectNumber }, desk) {
    desk.checkSignature();
    const { balance, type } = fundOf(desk, sourceObjectNumber);
    const minBalance = type === "COREBANK" ? 50_000 : 0;
    return {
      availableBalance: String(balance),
      blockedAmount: "0",
      currentBalance: String(balance + minBalance),
      ccy: "VND",
      minBalance: String(minBalance),
    };
  },

  getCustomerAccount(_, { store: { customer } }) {
    const { userName: accountNo, balances } = customer;
    const open = { accountStatus: "A", accountClass: "PER", primaryAccount: "1", availableBalance: String(balances.wallet) };
    return {
      customerAccount: [
        { account: { accountNo, ...open } },
        { account: { accountNo: `${accountNo}-2`, accountStatus: "C", accountClass: "MERCHNT" } },
      ],
    };
  },
};

/** A loan is paid out into an account, and repaid from one: each is listed for what it can do. */
function forLoans(source: Source): Source[] {
  if (source.sourceType === "CORECARD") return [];
  const isOvdAccount = source.sourceType === "COREBANK" ? "Y" : "N";
  return ["C", "D"].map((paymentType) => ({ ...source, paymentType, isOvdAccount }));
}

/** Takes an amount from an account, which must hold it. */
export function debit(desk: Desk, number: string, amount: number): void {
  mustHold(desk, number, amount);
  fundOf(desk, number).balance -= amount;
}

/** Refuses more than the account holds. Whoever opens a transaction asks for it first, so that no code is sent in vain. */
export function mustHold(desk: Desk, number: string, amount: number): void {
  if (fundOf(desk, number).balance >= amount) return;
  throw new Refusal("ZLV-0051", desk.say("Số dư không đủ.", "The balance is too low."));
}

/** Pays an amount into an account. */
export function payIn(desk: Desk, number: string, amount: number): void {
  fundOf(desk, number).balance += amount;
}

export function fundOf(desk: Desk, number: string): Fund {
  const fund = desk.store.funds.find((one) => one.number === number);
  if (fund) return fund;
  throw new Refusal("ZLV-0052", desk.say("Không tìm thấy tài khoản nguồn.", "There is no such account."));
}

function sourceOf({ id, type, number }: Fund, desk: Desk): Source {
  const shown = {
    COREPN: { name: desk.say("Ví Pennivo", "Pennivo wallet"), kind: desk.say("Ví", "Wallet"), icon: "ic/wallet.svg" },
    COREBANK: {
      name: desk.say("Tài khoản thanh toán", "Payment account"),
      kind: desk.say("Số TK", "Account"),
      icon: "ic/bank.svg",
    },
    CORECARD: { name: desk.say("Thẻ ghi nợ", "Debit card"), kind: desk.say("Thẻ", "Card"), icon: "ic/card.svg" },
  }[type];
  const masked = type === "CORECARD" ? `${number.slice(0, 4)} **** ${number.slice(-4)}` : number;
  return {
    sourceId: id,
    sourceType: type,
    sourceObjectNumber: number,
    sourceDisplayName: `${shown.name}|${masked}`,
    sourceObjectName: shown.kind,
    icon: shown.icon,
    sourceDefault: type === "COREPN" ? "Y" : "N",
    primarySource: type === "CORECARD" ? "0" : "1",
    msgMaxLength: "70",
  };
}

import type { Item } from "../../../src/notices/detail/items.ts";
import type { Notice } from "../../../src/notices/functions.ts";
import type { BilingualText, HistoryTransaction } from "./history.ts";

/** A piece of news from which the bank makes notices and push messages. */
export interface News extends Pick<Notice, "nsType" | "type" | "icon" | "goValue"> {
  title: BilingualText;
  message: BilingualText;
  description?: BilingualText;
  /** The transaction that the news is about. */
  transaction?: Omit<HistoryTransaction, "transId" | "time">;
  /** If true, the transaction's amount is paid into the wallet when the news comes. */
  isIncome?: boolean;
  /** More fields of the push message about the news. Without them there is no push message. */
  push?: Record<string, unknown> & { source: string };
}

export const BAO = { name: "Trần Quốc Bảo", number: "0987654321" };
export const POWER = { name: "Điện lực Sông Hồng", number: "PD0100234567" };
export const WALLET = { name: "Ví Pennivo", number: "0912345678" };

/** Returns the transaction that a piece of news is about. */
export const makeTransaction = (
  productCategoryCode: string,
  productCode: string,
  amount: number,
  title: BilingualText,
  otherParty: HistoryTransaction["otherParty"],
  content: string,
  makeExtraItems?: HistoryTransaction["makeExtraItems"],
): NonNullable<News["transaction"]> => ({
  productCategoryCode,
  productCode,
  productId: `P-${productCode}`,
  amount,
  title,
  otherParty,
  content,
  makeExtraItems,
});

/** Returns the fields of a reminder of a payment that is due. */
export const makeReminder = (period: string, balanceStatus: string, productCode = "DLSH", inputValue = POWER.number) => ({
  period,
  balanceStatus,
  productCode,
  inputValue,
});

/** Three bills that are paid together: period, customer, kWh and amount. */
const BILLS = [
  ["10/2026", "Lê Thị Thu Hằng", "128", "131,200"],
  ["11/2026", "Lê Thị Thu Hằng", "131", "133,900"],
  ["12/2026", "Lê Thị Thu Hằng", "134", "136,900"],
];

/** Returns the three bills as an HTML table, for a message. */
export const billTable = (...heads: string[]): string => {
  const row = (cells: string[], tag: string) => `<tr>${cells.map((cell) => `<${tag}>${cell}</${tag}>`).join("")}</tr>`;
  return `<table><thead>${row(heads, "th")}</thead><tbody>${BILLS.map((bill) => row(bill, "td")).join("")}</tbody></table>`;
};

/** Returns items of every kind that the details of a transaction can have. */
export const billItems: HistoryTransaction["makeExtraItems"] = (say): Item[] => [
  { areaType: 3, displayName: say("Hỗ trợ:", "Support:"), displayValue: "1900 555 012", dislayStyleMobile: "grey|red" },
  { areaType: 4, displayName: '<hr class="grey">', displayValue: "" },
  { areaType: 4, displayName: say("Mã tham chiếu", "Reference"), displayValue: "MRV20261225094100000000012345678" },
  { areaType: 4, type: "TA", displayName: say("Phí và ưu đãi", "Fees and offers") },
  {
    areaType: 4,
    type: "TB",
    rows: [
      { type: "tr", cols: [say("Phí dịch vụ", "Service fee"), "3,300"] },
      { type: "tr", cols: [say("Ưu đãi cuối năm", "Year-end offer"), "-1,100"] },
      { type: "total", cols: [say("Cộng", "Sum"), "<b>2,200</b>"] },
    ],
  },
  {
    areaType: 4,
    type: "TB-OLD",
    displayName: say("Tiền điện", "Electricity"),
    displayValue: JSON.stringify([{ [say("Bậc 1", "Level 1")]: 92_500 }, { [say("Bậc 2", "Level 2")]: 309_500 }]),
  },
  {
    areaType: 4,
    type: "TB",
    rows: [
      { type: "th", cols: [say("Kỳ", "Period"), say("Khách hàng", "Customer"), "kWh", say("Số tiền", "Amount")] },
      ...BILLS.map((cols) => ({ type: "tr", cols })),
      { type: "total", cols: [say("Cộng", "Sum"), "", "393", "402,000"] },
    ],
  },
  { areaType: 4, type: "BT", displayName: say("Phiếu quà tặng của tôi", "My vouchers"), displayValue: "D_VOUCHER" },
];

/** Returns an item with a table of the deposits that secure a loan. */
export const pledgeItems: HistoryTransaction["makeExtraItems"] = (say): Item[] => [
  {
    areaType: 4,
    type: "TB",
    rows: [
      { type: "th", cols: [say("Sổ", "Deposit"), say("Số dư", "Balance"), say("Vay", "Borrowed")] },
      { type: "tr", cols: ["TK0001", "50,000,000", "40,000,000"] },
      { type: "tr", cols: ["TK0002", "30,000,000", "20,000,000"] },
    ],
  },
];

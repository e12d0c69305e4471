import { UITYPE } from "../../src/core/constants.ts";
import type { Attribute, Provider } from "../../src/payment/functions.ts";

/** A company that bills are paid to, as the bank keeps it. */
export interface Company extends Provider {
  providerCode: string;
  providerName: string;
  categories: string[];
}

const company = (categories: string | string[], providerCode: string, providerName: string, more: Provider = {}): Company => ({
  categories: [categories].flat(),
  providerCode,
  providerName,
  addFavourite: "Y",
  ...more,
});

const POWER = "D_PAYBILL_ELECTRIC";
const WATER = "D_PAYBILL_WATER";

/** One for each way to choose bills, and for each thing that a provider can bring along. */
export const COMPANIES: Company[] = [
  company(POWER, "DLSH", "Điện lực Sông Hồng", { billType: "M", icon: "ic/bolt.svg", description: "Chọn từng hoá đơn" }),
  company(POWER, "DLCL", "Điện lực Cửu Long", { billType: "A", icon: "ic/bolt.svg", description: "Trả tất cả hoá đơn" }),
  company(POWER, "DLTN", "Điện lực Tây Nguyên", {
    billType: "O",
    description: "Trả từng hoá đơn một",
    searchLabel: "Nhập mã danh bộ",
  }),
  company(POWER, "DLDB", "Điện lực Đông Bắc", {
    billType: "F",
    description: "Trả hoá đơn cũ nhất trước",
    note: "Hoá đơn mới có sau <b>ngày 10</b> hằng tháng.",
  }),
  company(POWER, "DLTT", "Điện trả trước An Bình", {
    billType: "I",
    inputType: "1",
    keyboardType: 2,
    description: "Khách hàng nhập số tiền",
    searchLabel: "Nhập số công tơ",
  }),
  company(POWER, "NSSH", "Nước sạch Sông Hồng", { billType: "M", icon: "ic/drop.svg", uiType: UITYPE.ELECTRIC }),
  company(WATER, "NSBM", "Nước sạch Bạch Mai", { billType: "M", icon: "ic/drop.svg" }),

  company("D_PAYBILL_TERM_FEE", "THPTCV", "Trường THPT Chu Văn", { billType: "M", searchLabel: "Nhập mã học sinh" }),
  company("D_PAYBILL_TERM_FEE", "CDKT", "Cao đẳng Kỹ thuật Bắc Hà", { billType: "A", searchLabel: "Nhập mã sinh viên" }),

  company(["D_PAYBILL_POSTPAID", "D_PAYBILL_TELECOM"], "VTLBILLING", "Viễn thông Lam Sơn", { icon: "ic/mobile.svg" }),
  company(["D_PAYBILL_POSTPAID", "D_PAYBILL_TELECOM"], "MBHX", "Mạng di động Hải Xuân", { icon: "ic/wifi.svg" }),

  company("D_PAYBILL_TRAIN_TICKET", "DSTN", "Đường sắt Thống Nhất", { billType: "M", icon: "ic/train.svg" }),
  company("D_PAYBILL_TRAIN_TICKET", "XKPD", "Xe khách Phương Đông", { billType: "O", icon: "ic/bus.svg" }),

  company("D_PAYBILL_SECURITIES", "CKVN", "Chứng khoán Vạn Niên", {
    icon: "ic/chart.svg",
    note: "Tiền vào tài khoản chứng khoán trong vòng 15 phút.",
  }),
];

/** Who may be asked for a smallest amount. */
export const MINIMUMS: Record<string, string> = { DLTT: "50000", CKVN: "100000" };

const confirmation = (displayName: string, columnName: string, areaType: number, orderNo: number): Attribute => ({
  applyType: "C",
  attributeType: "VA",
  displayName,
  columnName,
  areaType,
  orderNo: String(orderNo),
});

const CONFIRMED = [
  confirmation("Kỳ hoá đơn", "billCycle", 2, 10),
  confirmation("Nhà cung cấp", "providerName", 1, 1),
  confirmation("Mã khách hàng", "customerCode", 1, 2),
  confirmation("Khách hàng", "customerName", 1, 9),
  confirmation("Số tiền", "billTotalAmount", 3, 11),
];

const AMOUNT: Attribute = {
  applyType: "I",
  attributeType: "IA",
  columnName: "amount",
  displayName: "Số tiền muốn nộp (đ)",
  description: "Nhập số tiền",
  orderNo: "20",
};

/** The rows that a provider wants on the query page and on the confirmation. */
export const attributesOf = (providerCode: string): Attribute[] =>
  providerCode in MINIMUMS ? [...CONFIRMED, AMOUNT] : CONFIRMED;

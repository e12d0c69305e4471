import { UITYPE } from "../../src/core/constants.ts";
import type { Attribute, Provider } from "../../src/payment/functions.ts";
import type { Desk } from "./desk.ts";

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

  company(["D_PAYBILL_POSTPAID", "D_PAYBILL_TELECOM"], "VTLBILLING", "Viễn thông Lam Sơn", {
    billType: "O",
    icon: "ic/mobile.svg",
  }),
  company(["D_PAYBILL_POSTPAID", "D_PAYBILL_TELECOM"], "MBHX", "Mạng di động Hải Xuân", { billType: "M", icon: "ic/wifi.svg" }),
  company("D_PAYBILL_TELECOM", "THHS", "Truyền hình cáp Hoa Sen", {
    billType: "M",
    uiType: UITYPE.ELECTRIC,
    searchLabel: "Nhập số hợp đồng",
  }),

  company("D_PAYBILL_TRAIN_TICKET", "DSTN", "Đường sắt Thống Nhất", { billType: "M", icon: "ic/train.svg" }),
  company("D_PAYBILL_TRAIN_TICKET", "XKPD", "Xe khách Phương Đông", { billType: "O", icon: "ic/bus.svg" }),

  company("D_PAYBILL_SECURITIES", "CKVN", "Chứng khoán Vạn Niên", {
    icon: "ic/chart.svg",
    note: "Tiền vào tài khoản chứng khoán trong vòng 15 phút.",
  }),
];

/** Who may be asked for a smallest amount. */
export const MINIMUMS: Record<string, string> = { DLTT: "50000", CKVN: "100000" };

/** The rows that a provider wants on the query page and on the confirmation. */
export function attributesOf(providerCode: string, say: Desk["say"]): Attribute[] {
  const confirmed = (displayName: string, columnName: string, areaType: number, orderNo: number): Attribute => ({
    applyType: "C",
    attributeType: "VA",
    displayName,
    columnName,
    areaType,
    orderNo: String(orderNo),
  });
  const amount: Attribute = {
    applyType: "I",
    attributeType: "IA",
    columnName: "amount",
    displayName: say("Số tiền muốn nộp (đ)", "Amount to pay in (d)"),
    description: say("Nhập số tiền", "Enter the amount"),
    orderNo: "20",
  };
  return [
    confirmed(say("Kỳ hoá đơn", "Period"), "billCycle", 2, 10),
    confirmed(say("Nhà cung cấp", "Provider"), "providerName", 1, 1),
    confirmed(say("Mã khách hàng", "Customer code"), "customerCode", 1, 2),
    confirmed(say("Khách hàng", "Customer"), "customerName", 1, 9),
    confirmed(say("Số tiền", "Amount"), "billTotalAmount", 3, 11),
    // Its confirmation shows no total
    ...(providerCode === "VTLBILLING" ? [confirmed(say("Tiền cước (đ)", "Charges (d)"), "billAmount", 2, 10)] : []),
    ...(providerCode in MINIMUMS ? [amount] : []),
  ];
}

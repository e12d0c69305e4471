import type { Attribute } from "../../../src/payment/functions.ts";
import type { RequestContext } from "../context.ts";
import { INSURER, MINIMUMS } from "./providers.ts";

type Say = RequestContext["say"];
type Header = { categoryCode: string; providerCode: string };

/** Returns the fields and confirmation rows that the bank has set up for a provider. */
export const attributesOf = (header: Header, say: Say): Attribute[] =>
  (FORMS[header.providerCode] ?? FORMS[header.categoryCode] ?? makeUsualRows)(say, header.providerCode);

const confirmationRow = (displayName: string, columnName: string, areaType: number, orderNo: number): Attribute => ({
  applyType: "C",
  attributeType: "VA",
  displayName,
  columnName,
  areaType,
  orderNo: String(orderNo),
});

const formField = (displayName: string, columnName: string, description: string, orderNo: number): Attribute => ({
  applyType: "I",
  attributeType: "VA",
  columnName,
  displayName,
  description,
  orderNo: String(orderNo),
});

const amountField = (say: Say): Attribute => ({
  ...formField(say("Số tiền muốn nộp (đ)", "Amount to pay in (d)"), "amount", say("Nhập số tiền", "Enter the amount"), 20),
  attributeType: "IA",
});

const titleRow = (displayName: string, areaType: number, orderNo: number): Attribute => ({
  ...confirmationRow(displayName, "", areaType, orderNo),
  attributeType: "TA",
});

const providerRow = (say: Say) => confirmationRow(say("Nhà cung cấp", "Provider"), "providerName", 1, 1);

function makeUsualRows(say: Say, providerCode: string): Attribute[] {
  return [
    titleRow(say("Thông tin hóa đơn", "Bill"), 2, 9),
    confirmationRow(say("Kỳ&nbsp;hóa&nbsp;đơn", "Period"), "billCycle", 2, 10),
    titleRow(say("Thông tin khách hàng", "Customer"), 1, 0),
    providerRow(say),
    confirmationRow(say("Mã khách hàng", "Customer code"), "customerCode", 1, 2),
    confirmationRow(say("Khách hàng", "Customer"), "customerName", 1, 3),
    confirmationRow(say("Số tiền thanh toán (đ)", "Amount to pay (d)"), "billTotalAmount", 3, 11),
    // This provider's confirmation has no total
    ...(providerCode === "VTLBILLING" ? [confirmationRow(say("Tiền cước (đ)", "Charges (d)"), "billAmount", 2, 10)] : []),
    ...(providerCode in MINIMUMS ? [amountField(say)] : []),
  ];
}

/** Returns the form for a school's pupils. The confirmation repeats each of its fields. */
function pupilForm(say: Say): Attribute[] {
  const rows: [column: string, name: string, hint: string][] = [
    ["billDesc", say("Nội dung", "Message"), say("Nhập nội dung", "Enter a message")],
    ["customerCode", say("Mã học sinh", "Pupil's code"), say("Nhập mã học sinh", "Enter the pupil's code")],
    ["customerName", say("Họ tên học sinh", "Pupil's name"), say("Nhập họ tên học sinh", "Enter the pupil's name")],
    ["className", say("Lớp", "Class"), say("Nhập lớp", "Enter the class")],
    ["billAmount", say("Số tiền (đ)", "Amount (d)"), say("Nhập số tiền", "Enter the amount")],
  ];
  return [
    providerRow(say),
    formField(say("Trường", "School"), "providerName", say("Chọn trường", "Choose a school"), 1),
    ...rows.flatMap(([column, name, hint], i) => [formField(name, column, hint, i + 2), confirmationRow(name, column, 1, i + 2)]),
  ];
}

const studentForm = (say: Say): Attribute[] => [
  ...makeUsualRows(say, ""),
  formField(say("Nội dung", "Message"), "billDesc", say("Nhập nội dung", "Enter a message"), 1),
];

/** The fields and rows, by a provider's code or by a category for all its providers. */
const FORMS: Record<string, ((say: Say, providerCode: string) => Attribute[]) | undefined> = {
  D_PAYBILL_SCHOOL: pupilForm,
  MNHM: pupilForm,
  THNT: pupilForm,
  D_PAYBILL_UNIVERSITY_2: studentForm,
  DHBV: studentForm,
  // The list of bills ends with a total already
  D_PAYBILL_APARTMENT: (say) => makeUsualRows(say, "").filter(({ areaType }) => areaType !== 3),
  [INSURER]: (say) => [...makeUsualRows(say, INSURER), confirmationRow(say("Hợp đồng", "Contract"), "billId", 1, 3)],
  D_PAYBILL_INSURANCE: (say) => [
    providerRow(say),
    confirmationRow(say("Số hợp đồng", "Contract"), "billCode", 1, 2),
    confirmationRow(say("Phí bảo hiểm (đ)", "Premium (d)"), "amount", 1, 3),
    amountField(say),
  ],
  D_PAYBILL_LOTTERY: (say) => [
    confirmationRow(say("Công ty", "Company"), "providerName", 1, 1),
    confirmationRow(say("Số tài khoản", "Account number"), "creditAccountNo", 1, 2),
    confirmationRow(say("Chủ tài khoản", "Account holder"), "creditAccountName", 1, 3),
    confirmationRow(say("Số tiền nộp (đ)", "Amount paid in (d)"), "amount", 1, 4),
    confirmationRow(say("Lời nhắn", "Message"), "description", 1, 5),
    confirmationRow(say("Nội dung chuyển khoản", "Message as it is sent"), "descriptionView", 1, 6),
    amountField(say),
    formField(say("Lời nhắn", "Message"), "description", say("Nhập lời nhắn", "Enter a message"), 21),
  ],
  D_PAYBILL_VIETLOTT: (say) => [
    providerRow(say),
    confirmationRow(say("Điểm bán", "Shop"), "posName", 1, 2),
    confirmationRow(say("Địa chỉ", "Address"), "posAddr", 1, 3),
    confirmationRow(say("Số tiền nộp (đ)", "Amount paid in (d)"), "amount", 1, 4),
    confirmationRow(say("Lời nhắn", "Message"), "description", 1, 5),
  ],
};

import { UITYPE } from "../../../src/core/constants.ts";
import type { Provider } from "../../../src/payment/functions.ts";
import type { ProviderTexts } from "./providerTexts.ts";

type ProviderFields = Omit<Provider, keyof ProviderTexts> & ProviderTexts;

/** A provider in the bank's records. */
export interface BankProvider extends ProviderFields {
  providerCode: string;
  providerName: string;
  categories: string[];
  /** True for tickets and deposits: the bank can neither remind of them nor pay them automatically. */
  isPaidOnce?: true;
}

const makeProvider = (
  categories: string | string[],
  providerCode: string,
  providerName: string,
  details: Partial<BankProvider> = {},
): BankProvider => ({
  categories: [categories].flat(),
  providerCode,
  providerName,
  addFavourite: "Y",
  ...details,
});

/** Returns two records of a school, one for its own service and one for the list of all schools. The second opens the service's screen. */
function makeSchools(providerCode: string, providerName: string, category: string, uiType: string): BankProvider[] {
  const icon = "ic/school.svg";
  return [
    makeProvider(category, providerCode, providerName, { icon }),
    makeProvider(TUITION, providerCode, providerName, { icon, uiType }),
  ];
}

/** The app knows this insurer by its code. */
export const INSURER = "DAIICHI_PAYMENT_INSURANCE_FEE";
/** The code of a provider that gives a discount when all bills are paid at once. */
export const PROVIDER_WITH_DISCOUNT = "NSTL";
const TUITION = "D_PAYBILL_TUITION";
const POWER = "D_PAYBILL_ELECTRIC";
const WATER = "D_PAYBILL_WATER";

/** All providers. There is one for each `billType`, and for each kind of text or setting. */
export const PROVIDERS: BankProvider[] = [
  makeProvider(POWER, "DLSH", "Điện lực Sông Hồng", {
    billType: "M",
    icon: "ic/bolt.svg",
    description: ["Chọn từng hóa đơn", "Choose each bill"],
  }),
  makeProvider(POWER, "DLCL", "Điện lực Cửu Long", {
    billType: "A",
    icon: "ic/bolt.svg",
    description: ["Trả tất cả hóa đơn", "Pay all bills"],
  }),
  makeProvider(POWER, "DLTN", "Điện lực Tây Nguyên", {
    billType: "O",
    addFavourite: undefined,
    description: ["Trả từng hóa đơn một", "Pay one bill at a time"],
    searchLabel: ["Nhập mã danh bộ", "Enter the register code"],
  }),
  makeProvider(POWER, "DLDB", "Điện lực Đông Bắc", {
    billType: "F",
    description: ["Trả hóa đơn cũ nhất trước", "Pay the oldest bill first"],
    note: ["Hóa đơn mới có sau <b>ngày 10</b> hàng tháng.", "New bills come after <b>the 10th</b> of each month."],
  }),
  // Another provider has the same code
  makeProvider(POWER, "DLDB", "Điện lực Móng Cái", { billType: "A" }),
  makeProvider(POWER, "DLTT", "Điện trả trước An Bình", {
    isPaidOnce: true,
    billType: "I",
    inputType: "1",
    keyboardType: 2,
    description: ["Khách hàng nhập số tiền", "You enter the amount"],
    searchLabel: ["Nhập số công tơ", "Enter the meter number"],
  }),
  makeProvider(POWER, "NSSH", "Nước sạch Sông Hồng", { billType: "M", icon: "ic/drop.svg", uiType: UITYPE.ELECTRIC }),
  // The app has no page of this type
  makeProvider(POWER, "DMNH", "Điện mặt trời Nam Hải", { billType: "M", uiType: "UIPaySolar_List" }),
  makeProvider(WATER, "NSBM", "Nước sạch Bạch Mai", { billType: "M", icon: "ic/drop.svg" }),
  makeProvider(WATER, PROVIDER_WITH_DISCOUNT, "Nước sạch Tô Lịch", {
    billType: "A",
    description: ["Bớt tiền khi trả hết một lần", "Takes less for all bills at once"],
  }),

  makeProvider("D_PAYBILL_TERM_FEE", "THPTCV", "Trường THPT Chu Văn", {
    billType: "M",
    searchLabel: ["Nhập mã học sinh", "Enter the pupil's code"],
  }),
  makeProvider("D_PAYBILL_TERM_FEE", "CDKT", "Cao đẳng Kỹ thuật Bắc Hà", {
    billType: "A",
    searchLabel: ["Nhập mã sinh viên", "Enter the student code"],
  }),

  // The same provider has different rules for mobile phones and for landlines
  makeProvider("D_PAYBILL_POSTPAID", "VTLBILLING", "Viễn thông Lam Sơn", { billType: "O", icon: "ic/mobile.svg" }),
  makeProvider("D_PAYBILL_TELECOM", "VTLBILLING", "Viễn thông Lam Sơn", { billType: "F", icon: "ic/mobile.svg" }),
  makeProvider(["D_PAYBILL_POSTPAID", "D_PAYBILL_TELECOM"], "MBHX", "Mạng di động Hải Xuân", {
    billType: "M",
    icon: "ic/wifi.svg",
  }),
  makeProvider("D_PAYBILL_TELECOM", "THHS", "Truyền hình cáp Hoa Sen", {
    billType: "M",
    uiType: UITYPE.ELECTRIC,
    searchLabel: ["Nhập số hợp đồng", "Enter the contract number"],
  }),

  makeProvider("D_PAYBILL_TRAIN_TICKET", "DSTN", "Đường sắt Thống Nhất", {
    isPaidOnce: true,
    billType: "I",
    icon: "ic/train.svg",
  }),
  makeProvider("D_PAYBILL_TRAIN_TICKET", "XKPD", "Xe khách Phương Đông", { isPaidOnce: true, billType: "O", icon: "ic/bus.svg" }),

  makeProvider("D_PAYBILL_SECURITIES", "CKVN", "Chứng khoán Vạn Niên", {
    isPaidOnce: true,
    icon: "ic/chart.svg",
    note: ["Tiền vào tài khoản chứng khoán trong vòng 15 phút.", "The money reaches your securities account within 15 minutes."],
  }),

  ...makeSchools("DHCN", "ĐH Công nghệ Bắc Hà", "D_PAYBILL_UNIVERSITY_ENTRY", UITYPE.HAUI1),
  ...makeSchools("DHSH", "ĐH Sông Hồng", "D_PAYBILL_UNIVERSITY", UITYPE.HAUI2),
  ...makeSchools("DHBV", "ĐH Bách Việt", "D_PAYBILL_UNIVERSITY_2", UITYPE.NEU),
  ...makeSchools("MNHM", "Trường Mầm non Hoa Mai", "D_PAYBILL_SCHOOL", UITYPE.VEZ),
  ...makeSchools("THNT", "Trường Tiểu học Ngô Thì", "D_PAYBILL_SCHOOL", UITYPE.VEZ),

  makeProvider("D_PAYBILL_INSURANCE", "BHAP", "Bảo hiểm An Phúc", {
    icon: "ic/shield.svg",
    keyboardType: 2,
    note: ["Hợp đồng được ghi nhận phí trong ngày làm việc.", "Premiums are booked on the same working day."],
  }),
  makeProvider(["D_PAYBILL_INSURANCE", "D_PAYBILL_INSURANCE_2"], INSURER, "Bảo hiểm Đại Tín", {
    icon: "ic/shield.svg",
    uiType: UITYPE.DAIICHI,
    searchLabel: ["Nhập mã khách hàng", "Enter the customer code"],
  }),
  makeProvider("D_PAYBILL_VIETLOTT", "XSTL", "Xổ số Tự chọn Thăng Long", { icon: "ic/ticket.svg" }),
];

/** The smallest amount that some providers take, by their code. */
export const MINIMUMS: Record<string, string> = { DLTT: "50000", CKVN: "100000", XSTL: "10000" };

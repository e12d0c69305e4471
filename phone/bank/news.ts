import type { Item } from "../../src/notices/detail/items.ts";
import type { Notice } from "../../src/notices/functions.ts";
import type { Deal, Words } from "./history.ts";

/** Something that the bank tells a customer of. */
export interface News extends Pick<Notice, "nsType" | "type" | "icon" | "goValue"> {
  title: Words;
  message: Words;
  description?: Words;
  /** The transaction behind it. */
  deal?: Omit<Deal, "transId" | "at">;
  /** The money comes into the wallet with the news. */
  isIncome?: boolean;
  /** What its push carries beside the codes of the notice. Without one it comes silently. */
  push?: Record<string, unknown> & { source: string };
}

const BAO = { name: "Trần Quốc Bảo", number: "0987654321" };
const POWER = { name: "Điện lực Sông Hồng", number: "PD0100234567" };
const WALLET = { name: "Ví Pennivo", number: "0912345678" };

const deal = (
  productCategoryCode: string,
  productCode: string,
  amount: number,
  title: Words,
  other: Deal["other"],
  content: string,
  more?: Deal["more"],
): NonNullable<News["deal"]> => ({
  productCategoryCode,
  productCode,
  productId: `P-${productCode}`,
  amount,
  title,
  other,
  content,
  more,
});

const reminder = (period: string, balanceStatus: string, productCode = "DLSH", inputValue = POWER.number) => ({
  period,
  balanceStatus,
  productCode,
  inputValue,
});

/** Everything that the details of a transaction may consist of, over the payment of three bills. */
const billRows: Deal["more"] = (say): Item[] => [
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
      { type: "tr", cols: ["10/2026", "Lê Thị Thu Hằng", "128", "131,200"] },
      { type: "tr", cols: ["11/2026", "Lê Thị Thu Hằng", "131", "133,900"] },
      { type: "tr", cols: ["12/2026", "Lê Thị Thu Hằng", "134", "136,900"] },
      { type: "total", cols: [say("Cộng", "Sum"), "", "393", "402,000"] },
    ],
  },
  { areaType: 4, type: "BT", displayName: say("Phiếu quà tặng của tôi", "My vouchers"), displayValue: "D_VOUCHER" },
];

/** Deposits against which one loan was taken. */
const pledges: Deal["more"] = (say): Item[] => [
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

/** At least one for each way that a notice can lead. */
export const NEWS = {
  received: {
    nsType: "U",
    type: "1",
    title: ["Nhận tiền từ Trần Quốc Bảo", "Money from Trần Quốc Bảo"],
    message: [
      "Quý khách nhận được <b>185,000 đ</b> vào ví Pennivo. Lời nhắn: tiền ăn trưa.",
      "<b>185,000 d</b> has come into your Pennivo wallet. Message: tiền ăn trưa.",
    ],
    isIncome: true,
    deal: deal("CT", "TRANSFER", 185_000, ["Nhận tiền", "Money received"], BAO, "tiền ăn trưa"),
    push: { source: "T" },
  },
  paid: {
    nsType: "U",
    type: "1",
    title: ["Thanh toán thành công", "Payment successful"],
    message: [
      "Quý khách đã thanh toán 402,000 đ tiền điện cho Điện lực Sông Hồng.",
      "You have paid 402,000 d for electricity to Điện lực Sông Hồng.",
    ],
    deal: deal("PAYMENT", "DLSH", 402_000, ["Thanh toán tiền điện", "Electricity bill"], POWER, "Tiền điện quý IV", billRows),
    push: { source: "T" },
  },
  asked: {
    nsType: "U",
    type: "1",
    title: ["Yêu cầu chuyển tiền", "Money request"],
    message: ["Trần Quốc Bảo đề nghị Quý khách chuyển 60,000 đ.", "Trần Quốc Bảo asks you for 60,000 d."],
    deal: deal("YCT", "REQUEST", 60_000, ["Yêu cầu chuyển tiền", "Money request"], BAO, "Vé xem phim"),
    push: { source: "T", productCategoryCode: "YCT" },
  },
  due: {
    nsType: "U",
    type: "8",
    goValue: JSON.stringify(reminder("IN_TIME", "ENOUGH")),
    title: ["Hoá đơn điện đến hạn", "Your electricity bill is due"],
    message: ["Khách hàng PD0100234567 có hoá đơn điện cần thanh toán.", "There is a bill to pay for customer PD0100234567."],
    push: { source: "RD", ...reminder("IN_TIME", "ENOUGH") },
  },
  dueSoon: {
    nsType: "U",
    type: "8",
    goValue: reminder("BEFORE", "NOT_ENOUGH"),
    title: ["Ví sắp không đủ trả tiền điện", "Your wallet won't cover the electricity bill"],
    message: ["Hoá đơn đến hạn ngày 30. Quý khách vui lòng nạp thêm tiền.", "It is due on the 30th. Please top up your wallet."],
    push: { source: "RD", ...reminder("BEFORE", "NOT_ENOUGH") },
  },
  cardDue: {
    nsType: "U",
    type: "8",
    goValue: JSON.stringify(reminder("AFTER", "ENOUGH", "PAY_MASTER_CREDIT_CARD", "9704180012344321")),
    title: ["Thẻ tín dụng quá hạn thanh toán", "Your credit card is overdue"],
    message: ["Dư nợ kỳ này là 1,250,000 đ.", "You owe 1,250,000 d for this period."],
  },
  standingOrder: {
    nsType: "U",
    type: "9",
    goValue: JSON.stringify(reminder("IN_TIME", "ENOUGH")),
    title: ["Đã trả tiền nước tự động", "Water paid by standing order"],
    message: ["Đã trả 96,000 đ cho Nước sạch Sông Hồng.", "96,000 d went to Nước sạch Sông Hồng."],
    deal: deal(
      "PAYMENT",
      "NSSH",
      96_000,
      ["Uỷ thác thanh toán", "Standing order"],
      { name: "Nước sạch Sông Hồng", number: "NS55120" },
      "Kỳ 12/2026",
    ),
    push: { source: "SO", ...reminder("IN_TIME", "ENOUGH") },
  },
  gift: {
    nsType: "U",
    type: "7",
    icon: "khac.png",
    title: ["Quà từ Trần Quốc Bảo", "A gift from Trần Quốc Bảo"],
    message: ["Quý khách nhận được một món quà. Mở ra xem nhé!", "There is a gift for you. Have a look!"],
    deal: {
      ...deal("GIFT", "GIFT", 200_000, ["Quà tặng", "Gift"], BAO, "Chúc mừng năm mới"),
      gift: {
        fromCustomerName: BAO.name,
        userDo: BAO.number,
        fromMessage: "Chúc cả nhà năm mới an khang, vạn sự như ý! <3",
        transAttributes: [{ attKey: "ICON", attValue: "images/lixi.svg" }],
      },
    },
    push: {
      source: "GIFT",
      senderName: BAO.name,
      senderPhone: BAO.number,
      amount: "200000",
      icon: "images/lixi.svg",
      message: "Chúc cả nhà năm mới an khang, vạn sự như ý! <3",
      color: "#b3202a",
      bgHeader: "#b3202a",
    },
  },
  thanks: {
    nsType: "U",
    type: "13",
    title: ["Lời cảm ơn", "Thanks for your gift"],
    message: ["Trần Quốc Bảo đã cảm ơn món quà của Quý khách.", "Trần Quốc Bảo thanks you for your gift."],
    deal: {
      ...deal("GIFT", "GIFT", 100_000, ["Quà đã tặng", "Gift sent"], BAO, "Chúc mừng sinh nhật"),
      gift: { toAccountFullname: BAO.name, toUserName: BAO.number },
    },
    push: { source: "THANK4GIFT", senderName: BAO.name },
  },
  cardBought: {
    nsType: "U",
    type: "1",
    title: ["Đã mua thẻ trả trước", "Prepaid card bought"],
    message: ["Thông tin thẻ đã được gửi tới email của Quý khách.", "Your card's particulars have been sent by email."],
    description: ["Thẻ có hiệu lực sau <b>24 giờ</b>.", "The card is valid after <b>24 hours</b>."],
    deal: deal("TOPUP", "BUYING_PREPAID_MASTERCARD", 500_000, ["Mua thẻ trả trước", "Prepaid card"], WALLET, "Thẻ trả trước"),
  },
  noBankAccount: {
    nsType: "U",
    type: "5",
    goValue: "CIF",
    title: ["Quý khách đã có thể gửi tiết kiệm", "You can open deposits now"],
    message: ["Hồ sơ của Quý khách đã được duyệt.", "Your customer file has been approved."],
    push: { source: "CS" },
  },
  loanRedeem: {
    nsType: "U",
    type: "5",
    goValue: "REMIND_REDEEM_LOAN",
    title: ["Khoản vay sắp đến hạn", "Your loan is due soon"],
    message: ["Quý khách vui lòng nạp tiền vào ví để tất toán.", "Please top up your wallet to settle it."],
    push: { source: "CS_RC" },
  },
  depositOpened: {
    nsType: "U",
    type: "5",
    goValue: "CREATE_SAVINGS_TD",
    title: ["Mở sổ tiết kiệm thành công", "Deposit opened"],
    message: ["Sổ TK0003, kỳ hạn 6 tháng.", "Deposit TK0003, for 6 months."],
    deal: deal(
      "SAVINGS",
      "SAVINGS",
      20_000_000,
      ["Mở sổ tiết kiệm", "Deposit opened"],
      { name: "Sổ TK0003", number: "TK0003" },
      "6 tháng",
    ),
    push: { source: "T" },
  },
  depositFailed: {
    nsType: "U",
    type: "14",
    title: ["Chưa mở được sổ tiết kiệm", "Your deposit couldn't be opened"],
    message: ["Tiền vẫn ở trong tài khoản của Quý khách.", "The money is still in your account."],
    deal: deal(
      "SAVINGS",
      "SAVINGS",
      5_000_000,
      ["Không thành công", "Failed"],
      { name: "Sổ tiết kiệm", number: "-" },
      "12 tháng",
    ),
  },
  loanOpened: {
    nsType: "U",
    type: "15",
    title: ["Vay cầm cố thành công", "Loan opened"],
    message: ["Khoản vay được bảo đảm bằng hai sổ tiết kiệm.", "Two deposits stand for it."],
    deal: deal("LOAN", "LOAN", 60_000_000, ["Vay cầm cố sổ tiết kiệm", "Secured loan"], WALLET, "Vay tiêu dùng", pledges),
  },
  authorisation: {
    nsType: "U",
    type: "10",
    goValue: JSON.stringify({ requestId: "1", configId: "2", productCode: "DLSH" }),
    title: ["Uỷ thác thanh toán chờ xác nhận", "A standing order waits for you"],
    message: ["Tiền điện hằng tháng, tối đa 1,000,000 đ.", "Electricity every month, up to 1,000,000 d."],
  },
  maintenance: {
    nsType: "S",
    title: ["Bảo trì hệ thống", "Maintenance"],
    message: [
      '<p>Hệ thống tạm dừng từ <b>00:00</b> đến <b>02:00</b> ngày 27/12/2026.</p><p>Chi tiết tại <a href="https://www.moravo.example/bao-tri">trang tin</a>.</p>',
      '<p>We are closed from <b>00:00</b> to <b>02:00</b> on 27/12/2026.</p><p>See <a href="https://www.moravo.example/news">our news</a>.</p>',
    ],
    push: { source: "S" },
  },
  luckyDraw: {
    nsType: "N",
    type: "12",
    goValue: "TET2027",
    title: ["Vòng quay may mắn", "Lucky draw"],
    message: ["Quý khách có 1 lượt quay.", "You have one turn."],
  },
  promotion: {
    nsType: "N",
    type: "2",
    goValue: "PM01",
    icon: "khac.png",
    title: ["Lì xì đầu năm", "New Year gifts"],
    message: [
      "Gửi lì xì cho người thân từ 01/01/2027, miễn phí mọi giao dịch.",
      "Send lucky money from 01/01/2027, free of charge.",
    ],
    push: { source: "P" },
  },
  paidAbroad: {
    nsType: "U",
    type: "1",
    title: ["Thanh toán QR tại Hàn Quốc", "QR payment in Korea"],
    message: ["Quý khách đã thanh toán 12,000 KRW.", "You have paid 12,000 KRW."],
    deal: deal("PAYMENT_QR", "QR", 221_000, ["Thanh toán QR", "QR payment"], { name: "Han River Books", number: "-" }, "Sách"),
    push: {
      source: "T",
      display_type: "BCCARD",
      amount: "221000",
      amount_krw: "12000",
      trans_time: "25/12/2026 10:20",
      merchant_name: "Han River Books",
    },
  },
  themedGift: {
    nsType: "U",
    type: "7",
    title: ["Quà 8/3 từ Trần Quốc Bảo", "A gift for Women's Day"],
    message: ["Quý khách nhận được một món quà.", "There is a gift for you."],
    deal: {
      ...deal("GIFT", "GIFT", 83_000, ["Quà tặng", "Gift"], BAO, "8/3"),
      gift: { fromCustomerName: BAO.name, userDo: BAO.number, transInfo: "images/lixi.svg" },
    },
    push: { source: "T", transferType: "GIFT", giftId: "5", senderName: BAO.name, senderPhone: BAO.number, amount: "83000" },
  },
  invited: {
    nsType: "U",
    title: ["Lời mời từ Trần Quốc Bảo", "An invitation from Trần Quốc Bảo"],
    message: ["Bạn có đồng ý nhận Trần Quốc Bảo là người giới thiệu không?", "Has Trần Quốc Bảo told you about Moravo?"],
    push: { source: "I", inviteCode: BAO.number },
  },
  joined: {
    nsType: "U",
    title: ["Người quen mới dùng Moravo", "Somebody you know is here"],
    message: ["Đỗ Ngọc Lan trong danh bạ đã dùng Moravo.", "Đỗ Ngọc Lan from your contacts uses Moravo now."],
    push: { source: "C" },
  },
  newVersion: {
    nsType: "S",
    title: ["Ứng dụng có phiên bản mới", "There is a new version"],
    message: ["Nhanh hơn và an toàn hơn.", "Quicker and safer."],
    push: { source: "U" },
  },
  forNewerApp: {
    nsType: "N",
    title: ["Dịch vụ mới: mua vé máy bay", "New: plane tickets"],
    message: ["Mua vé ngay trên ứng dụng.", "Buy them in the app."],
    push: { source: "P", min_android: "9.0", min_ios: "9.0" },
  },
  greeting: {
    nsType: "N",
    title: ["Chúc mừng năm mới", "Happy New Year"],
    message: ["Moravo chúc Quý khách an khang, thịnh vượng.", "Moravo wishes you a good year."],
    push: { source: "O" },
  },
} satisfies Record<string, News>;

export type NewsKind = keyof typeof NEWS;

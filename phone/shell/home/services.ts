/*
 * Holds the table of services that the home screen shows and the search lists, and turns a tile
 * into the record that the page opens it with. The table is written by group, and `SERVICES` is a
 * copy in which each tile also has its group's colour. When a tile is tapped, `openService` calls
 * the function in `opens` if there is one; otherwise it sends the result of `makeService` to the
 * page's redirect. The order in the table is the order on the screen.
 */
import { UITYPE } from "../../../src/core/constants.ts";
import type { Service } from "../../../src/core/service.ts";

/** A tile of native's home screen, which opens a service. Each type in `UITYPE` has a tile. */
export interface ServiceTile {
  /**
   * Both names stay in the tile, and one is chosen when it is drawn, listed or opened, so a change
   * of language needs no new table.
   */
  vi: string;
  en: string;
  /**
   * The name of a drawing without its ending: "bolt" leads to "/ic/bolt.svg".
   */
  icon: string;
  /**
   * Not unique: electricity and water both have `UITYPE.ELECTRIC` and differ by `categoryCode`. It
   * is empty in tiles with `opens`, because `openService` makes no record from those.
   */
  uiType: string;
  /**
   * Not unique either, so it can't serve as a tile's key: the three tiles for overdrafts on bills
   * share "D_BILL_OVERDRAFT". The guide looks tiles up by this code and takes the first match.
   */
  categoryCode: string;
  /** The page's published function that opens the service, if no type in `UITYPE` does. */
  opens?: string;
  /** The tile's colour. Undefined for the brand's colour. */
  tint?: "good" | "warn";
}

/**
 * Makes a tile without `opens` or `tint`. Tiles with `opens` spread this result and add it, and
 * the colour comes from the group later. All five parameters are strings, so the compiler can't
 * notice two in the wrong order.
 */
const service = (vi: string, en: string, icon: string, uiType: string, categoryCode: string): ServiceTile => ({
  vi,
  en,
  icon,
  uiType,
  categoryCode,
});

/**
 * A colour is given once for a group: "good" on the savings group reaches all its tiles when
 * `SERVICES` is made. That step overwrites `tint` in each tile, so a colour set on a single tile
 * here would be lost. A group without one gives its tiles undefined, which means the brand's
 * colour. Within a category, the first tile also gives the guide its title, so moving rows can
 * change that.
 */
const GROUPS: { vi: string; en: string; tint?: ServiceTile["tint"]; services: ServiceTile[] }[] = [
  {
    vi: "Thanh toán hóa đơn",
    en: "Pay bills",
    services: [
      service("Điện", "Electricity", "bolt", UITYPE.ELECTRIC, "D_PAYBILL_ELECTRIC"),
      service("Nước", "Water", "drop", UITYPE.ELECTRIC, "D_PAYBILL_WATER"),
      service("Di động trả sau", "Mobile plan", "mobile", UITYPE.POST_PAID, "D_PAYBILL_POSTPAID"),
      service("Internet, truyền hình", "Internet and TV", "wifi", UITYPE.TELECOM, "D_PAYBILL_TELECOM"),
      service("Vé tàu", "Train tickets", "train", UITYPE.TRANSPORT, "D_PAYBILL_TRAIN_TICKET"),
      service("Chung cư", "Flats", "building", UITYPE.TUITION, "D_PAYBILL_APARTMENT"),
      service("Chung cư Hoa Lan", "Hoa Lan flats", "building", UITYPE.HLAPT, "D_PAYBILL_APARTMENT"),
      service("Chung cư khác", "Other flats", "building", UITYPE.OTHERAPT, "D_PAYBILL_APARTMENT"),
      service("Bảo hiểm An Phúc", "An Phuc insurance", "shield", UITYPE.INSURANCE, "D_PAYBILL_INSURANCE"),
      service("Bảo hiểm Đại Tín", "Dai Tin insurance", "shield", UITYPE.DAIICHI, "D_PAYBILL_INSURANCE_2"),
      service("Chứng khoán", "Securities", "chart", UITYPE.V_CAPITAL, "D_PAYBILL_SECURITIES"),
      service("Công ty xổ số", "Lottery company", "ticket", UITYPE.LOTTERY, "D_PAYBILL_LOTTERY"),
      service("Điểm bán vé số", "Lottery shop", "store", UITYPE.NEU, "D_PAYBILL_VIETLOTT"),
      service("Phí quản lý", "Service charges", "building", UITYPE.APARTMENT, "D_PAYBILL_SERVICE_CHARGE"),
      service("Hóa đơn khác", "Other bills", "statement", UITYPE.OTHER, "D_PAYBILL_OTHER"),
    ],
  },
  {
    vi: "Học phí và lệ phí",
    en: "Tuition and fees",
    services: [
      service("Học phí", "Tuition", "school", UITYPE.TUITION, "D_PAYBILL_TUITION"),
      service("Học phí phổ thông", "School fees", "school", UITYPE.VEZ, "D_PAYBILL_SCHOOL"),
      service("Học phí theo kỳ", "Term fees", "school", UITYPE.ELEC_TUITION, "D_PAYBILL_TERM_FEE"),
      service("Xét tuyển đại học", "University entry", "id", UITYPE.HAUI1, "D_PAYBILL_UNIVERSITY_ENTRY"),
      service("ĐH Sông Hồng", "Song Hong Uni.", "school", UITYPE.HAUI2, "D_PAYBILL_UNIVERSITY"),
      service("ĐH Bách Việt", "Bach Viet Uni.", "school", UITYPE.NEU, "D_PAYBILL_UNIVERSITY_2"),
    ],
  },
  {
    vi: "Tiết kiệm",
    en: "Savings",
    tint: "good",
    services: [
      service("Gửi tiết kiệm", "Open a deposit", "savings", UITYPE.SAVING_REGULAR, "D_SAVINGS_REGULAR"),
      service("Sổ của tôi", "My deposits", "search", UITYPE.SAVING_INQUERY, "D_SAVINGS_INQUERY"),
      service("Tất toán", "Withdraw", "redeem", UITYPE.SAVING_REDEEM, "D_SAVINGS_REDEEM"),
      service("Tích lũy", "Save regularly", "plus", UITYPE.BANK_SAVINGS_PARTIAL_LIST, "D_SAVINGS_PARTIAL"),
      service("Đổi kỳ nạp", "Change top-ups", "edit", UITYPE.BANK_SAVINGS_PARTIAL_MODIFY, "D_SAVINGS_PARTIAL_MODIFY"),
      service("Lịch sử nạp", "Top-up history", "history", UITYPE.BANK_SAVINGS_PARTIAL_QUERY, "D_SAVINGS_PARTIAL_HISTORY"),
    ],
  },
  {
    vi: "Vay và thấu chi",
    en: "Loans and overdrafts",
    tint: "warn",
    services: [
      service("Vay cầm cố", "Secured loan", "loan", UITYPE.LOAN_CREATE, "D_OPEN_LOANS"),
      service("Khoản vay", "My loans", "search", UITYPE.LOAN_QUERY, "D_LOAN_INQUERY"),
      service("Trả nợ vay", "Repay a loan", "transfer", UITYPE.LOAN_TRANFER, "D_LOAN_TRANFER"),
      service("Tất toán vay", "Settle a loan", "redeem", UITYPE.LOAN_REDEEM, "D_LOAN_REDEEM"),
      service("Đăng ký vay", "Apply for a loan", "loan", UITYPE.REGISTER_LOAN, "D_REGISTER_LOAN"),
      service("Mở thấu chi", "Open overdraft", "overdraft", UITYPE.OVERDRAFT_OPEN, "D_OVERDRAFT_OPEN"),
      service("Hạn mức thấu chi", "Overdraft limit", "chart", UITYPE.OVERDRAFT_MODIFY, "D_OVERDRAFT_MODIFY"),
      service("Rút thấu chi", "Draw overdraft", "wallet", UITYPE.OVERDRAFT_WITHDRAW, "D_OVERDRAFT_WITHDRAW"),
      service("Tra cứu thấu chi", "My overdrafts", "search", UITYPE.OVERDRAFT_INQUERY, "D_OVERDRAFT_INQUERY"),
      service("Trả thấu chi", "Repay overdraft", "transfer", UITYPE.OVERDRAFT_TRANFER, "D_OVERDRAFT_TRANFER"),
      service("Đóng thấu chi", "Close overdraft", "clear", UITYPE.OVERDRAFT_CLOSEOVD, "D_OVERDRAFT_CLOSE"),
      { ...service("Thấu chi hóa đơn", "Bill overdrafts", "bolt", "", "D_BILL_OVERDRAFT"), opens: "EvnLoanQuery.startPage" },
      {
        ...service("Trả thấu chi hóa đơn", "Repay for bills", "transfer", "", "D_BILL_OVERDRAFT"),
        opens: "EvnLoanPayment.startPage",
      },
      {
        ...service("Mở thấu chi hóa đơn", "Overdraft for bills", "plus", "", "D_BILL_OVERDRAFT"),
        opens: "EvnLoanOpen.startPage",
      },
    ],
  },
  {
    vi: "Tài khoản",
    en: "Accounts",
    services: [
      service("Số dư", "Balances", "bank", UITYPE.BANK_BALANCE_INQUERY, "D_BALANCE_INQUERY"),
      service("Sao kê", "Statement", "statement", UITYPE.BANK_STATEMENT_ACCOUNT, "D_STATEMENT_ACCOUNT"),
      service("Thông tin vay", "Loan details", "info", UITYPE.BANK_LOAN_INFO, "D_LOAN_INFO"),
      service("Thông tin thấu chi", "Overdraft details", "info", UITYPE.BANK_OVD_INFO, "D_OVD_INFO"),
      service("Danh bạ giao dịch", "Transaction contacts", "repeat", UITYPE.AUTO_PAYMENT, "D_AUTO_PAYMENT"),
      service("Ủy thác trả thẻ", "Card repayment", "card", UITYPE.AUTO_PAYMENT_CREDIT, "D_AUTO_PAYMENT_CREDIT"),
    ],
  },
  {
    vi: "Tiện ích",
    en: "More",
    services: [
      service("Tặng quà", "Send a gift", "gift", UITYPE.GIFT, "D_GIFT"),
      service("Nạp game", "Game top-up", "game", "UIGame", "D_GAME_ACC"),
      service("Mua mã thẻ", "Card codes", "card", "UIGame", "D_GAME_CARD"),
      service("Bồi thường trễ chuyến", "Flight delay claim", "plane", UITYPE.INSURANCE_CLAIM, "D_INSURANCE_CLAIM"),
      service("Xác thực giao dịch", "Confirming payments", "token", UITYPE.AUTHEN_TRANS, "D_AUTHEN_TRANSACTION"),
      service("Hướng dẫn", "Guides", "guide", UITYPE.USER_GUIDE, "D_USER_GUIDE"),
      service("Giới thiệu bạn bè", "Refer a friend", "share", UITYPE.SHARE, "D_SHARE"),
      { ...service("Bình chọn", "Voting", "vote", "", "D_VOTE"), opens: "Votes.getCompetitionList" },
    ],
  },
];

/** The tiles of native's home screen, by group. */
export const SERVICES = GROUPS.map((group) => ({ ...group, services: group.services.map((s) => ({ ...s, tint: group.tint })) }));

/** Makes the record with which native opens a tile's service on the page. */
export const makeService = ({ vi, en, uiType, categoryCode }: ServiceTile, language: "vi" | "en"): Service => {
  // The record holds one language, fixed at the moment of opening.
  const name = language === "en" ? en : vi;
  // The single name fills three fields. The water tile in English gives "Water" as `title`, `name`
  // and `categoryName`, with the category "D_PAYBILL_WATER". The icon, colour and `opens` stay on
  // native's side.
  return { uiType, categoryCode, title: name, name, categoryName: name, helpType: 1 };
};

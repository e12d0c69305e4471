import { log } from "../core/log.ts";
import { makeCodeTranslator } from "../customer/codes.ts";

/** Returns the name of a kind of identity document, such as "Passport" for 2. */
export const getUniqueInfo = makeCodeTranslator(
  {
    1: ["CMND", "ID card"],
    2: ["Hộ chiếu", "Passport"],
    3: ["Giấy đăng ký doanh nghiệp", "Business registration certificate"],
    4: ["Chứng minh thư quân đội", "Army ID"],
    5: ["Số điện thoại", "Phone number"],
  },
  ["Chưa cung cấp", "Not provided"],
);

/** Returns the name of a customer's status, such as "Active" for "A". */
export const getCustomerStatus = makeCodeTranslator(
  {
    A: ["Hoạt động", "Active"],
    L: ["Khoá do khách hàng yêu cầu", "Locked at the customer's request"],
    C: ["Đóng", "Closed"],
    S: ["Khoá do hệ thống phát hiện bất thường", "Locked by the system for unusual activity"],
  },
  ["Không xác định", "Unknown"],
);

export const getGenderName = makeCodeTranslator({ 1: ["Nam", "Male"], 0: ["Nữ", "Female"], 2: ["Khác", "Other"] });

const accountStatus = makeCodeTranslator(
  {
    A: ["Hoạt động", "Active"],
    L: ["Đang bị khoá", "Locked"],
    C: ["Tài khoản đã đóng", "Account closed"],
    S: ["Đang bị khoá", "Locked"],
    F: ["Đang bị đóng băng", "Frozen"],
  },
  ["Chưa kích hoạt", "Not activated"],
);
const whoLocked = makeCodeTranslator({
  L: ["(do Khách hàng yêu cầu)", "(at the customer's request)"],
  S: ["(do hệ thống)", "(by the system)"],
});

/** Returns the name of an account's status as `status` and, if the account is locked, who locked it as `desc`. */
export const getAccountStatus = (status: unknown) => ({ status: accountStatus(status), desc: whoLocked(status), icon: "" });

/** Returns the code if it is "4" or "5", which mean a verified customer, else false. */
export const isVerified = makeCodeFilter(["4", "5"], "Người dùng chưa xác thực");
/** Returns the code if it is "1" or "2", which mean a customer with a linked card or account, else false. */
export const isCardAccountLink = makeCodeFilter(["1", "2"], "Người dùng chưa liên kết");
/** Returns the code if it is "1", which means a customer with only a linked card, else false. */
export const isOnlyCardLink = makeCodeFilter(["1"], "Người dùng chưa liên kết");

/** Makes a function that returns a code if it is one of `codes`. Otherwise it logs `message` and returns false. */
function makeCodeFilter(codes: readonly unknown[], message: string) {
  return <T>(code: T): T | false => {
    if (codes.includes(code)) return code;
    log(message);
    return false;
  };
}

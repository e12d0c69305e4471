import { log } from "../core/log.ts";
import { inWords } from "../customer/codes.ts";

export const getUniqueInfo = inWords(
  {
    1: ["CMND", "ID card"],
    2: ["Hộ chiếu", "Passport"],
    3: ["Giấy đăng ký doanh nghiệp", "Business registration certificate"],
    4: ["Chứng minh thư quân đội", "Army ID"],
    5: ["Số điện thoại", "Phone number"],
  },
  ["Chưa cung cấp", "Not provided"],
);

export const getCustomerStatus = inWords(
  {
    A: ["Hoạt động", "Active"],
    L: ["Khoá do khách hàng yêu cầu", "Locked at the customer's request"],
    C: ["Đóng", "Closed"],
    S: ["Khoá do hệ thống phát hiện bất thường", "Locked by the system for unusual activity"],
  },
  ["Không xác định", "Unknown"],
);

export const getGenderName = inWords({ 1: ["Nam", "Male"], 0: ["Nữ", "Female"], 2: ["Khác", "Other"] });

const accountStatus = inWords(
  {
    A: ["Hoạt động", "Active"],
    L: ["Đang bị khoá", "Locked"],
    C: ["Tài khoản đã đóng", "Account closed"],
    S: ["Đang bị khoá", "Locked"],
    F: ["Đang bị đóng băng", "Frozen"],
  },
  ["Chưa kích hoạt", "Not activated"],
);
const whoLocked = inWords({
  L: ["(do Khách hàng yêu cầu)", "(at the customer's request)"],
  S: ["(do hệ thống)", "(by the system)"],
});

export const getAccountStatus = (status: unknown) => ({ status: accountStatus(status), desc: whoLocked(status), icon: "" });

export const isVerified = memberOf(["4", "5"], "Người dùng chưa xác thực");
export const isCardAccountLink = memberOf(["1", "2"], "Người dùng chưa liên kết");
export const isOnlyCardLink = memberOf(["1"], "Người dùng chưa liên kết");

/** The code itself when it is one of them, else false. */
function memberOf(codes: readonly unknown[], otherwise: string) {
  return <T>(code: T): T | false => {
    if (codes.includes(code)) return code;
    log(otherwise);
    return false;
  };
}

import { identifyLevelVerified } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { entryOf } from "../core/values.ts";

// Codes of the customer's record, in words

const lookUp =
  (words: Record<string, string>, otherwise = "") =>
  (code: unknown): string =>
    entryOf(words, code) ?? otherwise;

export const getUniqueInfo = lookUp(
  {
    1: "CMND",
    2: "Hộ chiếu",
    3: "Giấy đăng ký doanh nghiệp",
    4: "Chứng minh thư quân đội",
    5: "Số điện thoại",
  },
  "Chưa cung cấp",
);

export const getCustomerStatus = lookUp(
  { A: "Hoạt động", L: "Khoá do khách hàng yêu cầu", C: "Đóng", S: "Khoá do hệ thống phát hiện bất thường" },
  "Không xác định",
);

export const getAccountClass = lookUp({
  PER: "Cá nhân",
  AGENT: "Đại lý",
  MERCHNT: "Merchant",
  CORP: "Doanh nghiệp",
  COLL: "Cộng tác viên",
});

export const getGenderName = lookUp({ 1: "Nam", 0: "Nữ", 2: "Khác" });

const accountStatus = lookUp(
  { A: "Hoạt động", L: "Đang bị khoá", C: "Tài khoản đã đóng", S: "Đang bị khoá", F: "Đang bị đóng băng" },
  "Chưa kích hoạt",
);
const whoLocked = lookUp({ L: "(do Khách hàng yêu cầu)", S: "(do hệ thống)" });

export const getAccountStatus = (status: unknown) => ({ status: accountStatus(status), desc: whoLocked(status), icon: "" });

export const isVerified = memberOf(identifyLevelVerified, "Người dùng chưa xác thực");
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

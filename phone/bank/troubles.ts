import { type Later, wait } from "../later.ts";
import { Refusal, type RequestContext } from "./context.ts";

/** What can go wrong with an answer of the bank, with the names on the workbench. */
export const TROUBLES = {
  signOut: "Buộc đăng xuất",
  askToContinue: "Hỏi trước khi tiếp tục",
  identityCheck: "Yêu cầu định danh",
  accessDenied: "Không được dùng dịch vụ",
  goHome: "Kết thúc, về trang chủ",
  wrongOtp: "Mã OTP sai",
  tooManyOtps: "Sai mã OTP quá số lần",
  failure: "Từ chối thông thường",
  formatted: "Từ chối có định dạng",
  noConnection: "Không có kết nối",
  late: "Trả lời muộn",
  none: "Không trả lời",
  noAmounts: "Không có số tiền nào",
} as const;

export type Trouble = keyof typeof TROUBLES;

const REFUSALS: { [T in Trouble]?: [code: string, vi: string, en: string] } = {
  signOut: ["LOG_OUT", "Tài khoản đã đăng nhập trên thiết bị khác.", "Your account has signed in on another device."],
  identityCheck: ["ZLV-1242", "Quý khách cần xác thực danh tính để tiếp tục.", "Please have your identity verified to go on."],
  accessDenied: ["CATEGORY-ACCESS-DENIED", "Dịch vụ này chưa mở cho Quý khách.", "This service isn't open to you yet."],
  goHome: ["GO_HOME", "Dịch vụ tạm dừng để bảo trì.", "This service is down for maintenance."],
  wrongOtp: ["OTP_FAIL_INPUT", "Mã OTP không đúng.", "This OTP is wrong."],
  tooManyOtps: ["OTP_FAIL_OVER_INPUT", "Sai mã OTP quá số lần cho phép.", "Too many wrong OTPs."],
  formatted: ["ZLV-0002", "Dịch vụ tạm dừng.<br><b>Vui lòng</b> gọi 1900.", "This service is down.<br><b>Please</b> call 1900."],
  failure: ["ZLV-0001", "Yêu cầu không thực hiện được. Quý khách vui lòng thử lại.", "This didn't work. Please try again."],
};

/** Milliseconds by which a late answer is late. The app still waits for it then. */
const DELAY = 8000;

/**
 * Runs a function of the bank and returns its answer, as the trouble changes or delays it. After a refusal or without a connection
 * the function hasn't run. With "none" the promise never settles.
 */
export async function answerWithTrouble(
  trouble: Trouble | undefined,
  { say }: RequestContext,
  later: Later,
  run: () => object,
): Promise<object> {
  const refusal = trouble && REFUSALS[trouble];
  if (refusal) throw new Refusal(refusal[0], say(refusal[1], refusal[2]));
  if (trouble === "noConnection") throw say("Không kết nối được tới ngân hàng.", "The bank can't be reached.");
  const answer = run();
  if (trouble === "late") await wait(later, DELAY);
  if (trouble === "none") await new Promise(() => {});
  if (trouble === "noAmounts") return withoutAmounts(answer);
  if (trouble !== "askToContinue") return answer;
  const resultDesc = say(
    "Giao dịch sẽ được ghi nhận vào ngày làm việc tiếp theo.",
    "This will be booked on the next working day.",
  );
  return { ...answer, resultCode: "CONFIRM_TO_CONTINUE", resultDesc };
}

const AMOUNTS = /amount|total|limit|balance|available|utilisation/i;

const withoutAmounts = (answer: object): object =>
  JSON.parse(JSON.stringify(answer, (name, value) => (AMOUNTS.test(name) && typeof value !== "object" ? null : value)));

/*
 * Holds the Vietnamese texts of the app's frame: general messages, the footer, page titles,
 * contact details and checks of input. index.ts makes them part of `atOnce` and so of the whole
 * table. The hotline and the email address come from constants in core, so they are changed there
 * and not in the texts.
 */
import { CONTACT_EMAIL } from "../../core/constants.ts";
import { HOTLINE } from "../../core/hotline.ts";

/**
 * Four of the messages with `HOTLINE` are also listed in `HOTLINE_TEXTS`, whose `satisfies` clause
 * stops compiling if one of these keys is renamed here alone. "#number#" must stay as it is in
 * both languages, and so must the space that begins "contact.fee": tables.test.ts compares them.
 * In `atOnce` this object comes after `common` and before `accountStatus`, so a repeated key would
 * take the text of the later one.
 */
export const shell = {
  "mes.back_home": "Quay lại trang chủ",
  "mes.confirm_cancel_transaction": "Quý khách có chắc chắn muốn huỷ giao dịch này?",
  "mes.confirm_cancel_verify": "Quý khách có chắc chắn muốn huỷ quá trình xác thực này?",
  "mes.confirm_delete_multi_notifications": "Quý khách có chắc chắn muốn xoá #number# thông báo đã chọn không?",
  "mes.confirm_delete_notification": "Quý khách có chắc chắn muốn xoá thông báo này?",
  "mes.confirmCancelEmail": "Quý khách có chắc chắn muốn huỷ quá trình xác thực này?",
  "mes.connect_error": `Quý khách vui lòng kiểm tra kết nối internet. Nếu dịch vụ vẫn không sẵn sàng, Quý khách vui lòng gọi Tổng đài CSKH (miễn phí) ${HOTLINE} để được hỗ trợ!`,
  "mes.login_require": "Quý khách phải đăng nhập để sử dụng chức năng này",
  "mes.logout": "Đăng xuất",
  "mes.not_select_notification": "Quý khách chưa chọn thông báo nào",
  "mes.notice_viewed": "Thông báo này đã được đọc",
  "mes.notifications_viewed": "Những thông báo này đã được đọc",
  "mes.otp_time_out": "Xin lỗi Quý khách. Thời gian xử lý mã xác thực (OTP) đã hết",
  "mes.send_otp_success": "Mã xác thực (OTP) sẽ được gửi tới số điện thoại của Quý khách. Xin vui lòng chờ trong giây lát",
  "mes.service_error": `Kết nối tới dịch vụ gặp sự cố, Quý khách vui lòng thử lại. Nếu dịch vụ vẫn không sẵn sàng, Quý khách vui lòng gọi Tổng đài CSKH (miễn phí) ${HOTLINE} để được hỗ trợ!`,
  "mes.system_error": `Dịch vụ không sẵn sàng, Quý khách vui lòng gọi số ${HOTLINE} để thông báo lỗi và được chúng tôi phục vụ tốt nhất.`,
  "mes.time_out": "Kết nối quá thời hạn xử lý. Quý khách vui lòng thử lại",
  "mes.unresponsive_host": `Vui lòng kiểm tra lại kết nối mạng hoặc gọi ${HOTLINE} (miễn phí) để chúng tôi phục vụ bạn tốt nhất!`,
  "mes.update_error_notification": "Đã có lỗi xảy ra. Hệ thống không cập nhật được tin thông báo",

  "footer.contact": "Danh bạ",
  "footer.home": "Trang chủ",
  "footer.location": "Địa điểm",
  "footer.my_wallet": "Ví của tôi",
  "footer.promotion": "Khuyến mại",
  "footer.settings": "Cài đặt",

  "page.alert": "Chuông thông báo",
  "page.detail_result_page": "Chi tiết thông báo",
  "page.result_page": "Thông báo",
  "page.transaction_result": "Chi tiết giao dịch",

  "contact.address": "Tầng 1, Tòa nhà Quorvane, Hà Nội",
  "contact.email": CONTACT_EMAIL,
  "contact.fee": " (miễn phí)",
  "contact.hotline": HOTLINE,
  "contact.quickom": "Trò chuyện trực tuyến",
  "contact.support": "Hỗ trợ 24/7",

  "introduce.MRVH": "Giới thiệu Moravo",
  "introduce.QVB": "Giới thiệu Quorvane",

  "tu.title": "Điều khoản sử dụng",

  "validate.otp": "Quý khách chưa nhập mã xác thực (OTP)",
  "validate.perniciousCode": "Thông tin nhập không hợp lệ. Quý khách vui lòng kiểm tra lại",

  "v.addService": "Thêm vào danh sách dịch vụ ưa thích",
  "v.autoPayment": "Đăng ký ủy thác thanh toán",
  "v.remid": "Đăng ký nhắc thanh toán hóa đơn",
  "v.saveInfo": "Lưu thông tin vào danh bạ giao dịch",
  "v.share": "Chia sẻ ngay",
  "v.shareF": "Hãy chia sẻ với bạn bè để cùng trải nghiệm những dịch vụ, tiện ích từ Moravo",
};

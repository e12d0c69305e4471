/**
 * Holds the Vietnamese texts for reading, selecting and deleting notices, which index.ts spreads
 * into the table. "{0}" and "#number#" are placeholders, and tables.test.ts demands the same ones
 * in the English text of each key.
 */
export const notices = {
  "alert.btn_detail": "Xem chi tiết",
  "alert.btn_email": "Gửi lại Email",
  "alert.cacthongBaoDaDoc": "Những thông báo này đã được đọc",
  "alert.chuaChonThongBao": "Quý khách chưa chọn thông báo nào",
  "alert.delete_confirm": "Quý khách có chắc chắn muốn xoá thông báo này?",
  "alert.loiCapNhat": "Đã có lỗi xảy ra. Hệ thống không cập nhật được tin thông báo",
  "alert.resendEmail": "Quý khách đã gửi lại email {0}",
  "alert.select_all": "Chọn tất cả",
  "alert.selected_item": "Đã chọn {0} thông báo",
  "alert.thongBaoDaDoc": "Thông báo này đã được đọc",
  "alert.xacNhanXoa": "Quý khách có chắc chắn muốn xoá thông báo này?",
  "alert.xacNhanXoaNhieu": "Quý khách có chắc chắn muốn xoá #number# thông báo đã chọn không?",
};

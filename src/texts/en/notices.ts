import type { notices as vietnamese } from "../vi/notices.ts";

export const notices: Record<keyof typeof vietnamese, string> = {
  "alert.btn_detail": "View details",
  "alert.btn_email": "Resend Email",
  "alert.cacthongBaoDaDoc": "These notifications have been read",
  "alert.chuaChonThongBao": "You have not selected any notifications",
  "alert.delete_confirm": "Are you sure you want to delete this message?",
  "alert.loiCapNhat": "An error occurred. The system could not update the notification",
  "alert.resendEmail": "You have resent the email {0}",
  "alert.select_all": "Select all",
  "alert.selected_item": "{0} message selected",
  "alert.thongBaoDaDoc": "This message has been read",
  "alert.xacNhanXoa": "Are you sure you want to delete this message?",
  "alert.xacNhanXoaNhieu": "Are you sure you want to delete #number# messages selected?",
};

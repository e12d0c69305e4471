import { CONTACT_EMAIL } from "../../core/constants.ts";
import { HOTLINE } from "../../core/hotline.ts";
import type { shell as vietnamese } from "../vi/shell.ts";

export const shell: Record<keyof typeof vietnamese, string> = {
  "mes.back_home": "Back to homepage",
  "mes.confirm_cancel_transaction": "Are you sure you want to cancel this transaction?",
  "mes.confirm_cancel_verify": "Are you sure you want to cancel this authentication process?",
  "mes.confirm_delete_multi_notifications": "Are you sure you want to delete #number# messages selected?",
  "mes.confirm_delete_notification": "Are you sure you want to delete this message?",
  "mes.confirmCancelEmail": "Are you sure you want to cancel this authentication process?",
  "mes.connect_error": `Please check the internet connection. If the service is still not available, please call Customer Service Center (free) ${HOTLINE} for assistance!`,
  "mes.login_require": "You must be logged in to use this function",
  "mes.logout": "Logout",
  "mes.not_select_notification": "You have not selected any notifications",
  "mes.notice_viewed": "This message has been read",
  "mes.notifications_viewed": "These notifications have been read",
  "mes.otp_time_out": "Sorry. The verification code processing time (OTP) has expired",
  "mes.send_otp_success": "An authentication code (OTP) will be sent to your phone number. Please wait a moment",
  "mes.service_error": `Connecting to the service has trouble, please try again. If the service is still not available, please call Customer Service Center (free) ${HOTLINE} for assistance!`,
  "mes.system_error": `The service is not available, please call ${HOTLINE} to report an error so that we can serve you best.`,
  "mes.time_out": "Connection timed out. Please try again",
  "mes.unresponsive_host": `Please check your network connection or call ${HOTLINE} (it's free) so we can serve you the best!`,
  "mes.update_error_notification": "An error occurred. The system could not update the notification",

  "footer.contact": "Contacts",
  "footer.home": "Home",
  "footer.location": "Location",
  "footer.my_wallet": "My wallet",
  "footer.promotion": "Promotion",
  "footer.settings": "Settings",

  "page.alert": "Notification bell",
  "page.detail_result_page": "Notification details",
  "page.result_page": "Notification",
  "page.transaction_result": "Transaction details",

  "contact.address": "1st Floor, Quorvane Building, Hanoi",
  "contact.email": CONTACT_EMAIL,
  "contact.fee": " (free)",
  "contact.hotline": HOTLINE,
  "contact.quickom": "Online chat",
  "contact.support": "24/7 support",

  "introduce.MRVH": "About Moravo",
  "introduce.QVB": "About Quorvane",

  "tu.title": "Terms of use Moravo",

  "validate.otp": "You have not entered the verification code(OTP)",
  "validate.perniciousCode": "The information entered is not valid. Please check it again",

  "v.addService": "Add to favorite services list",
  "v.autoPayment": "Register payment authorization",
  "v.remid": "Register bill payment reminders",
  "v.saveInfo": "Save information to transaction contacts",
  "v.share": "Share now",
  "v.shareF": "Share with your friends to experience the services and utilities from Pennivo",
};

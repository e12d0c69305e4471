import { copyToClipboard } from "../screen/copy.ts";
import { openNotice } from "./detail/detail.ts";
import { openDepositLoanDetails, openFailureDetails, openTransactionDetails } from "./detail/transaction.ts";
import { openGift } from "./gift.ts";
import { openNoticeById } from "./list/byId.ts";
import { deleteChosen, markChosenRead, stopEditing, toggleEditing } from "./list/edit.ts";
import { openNoticeList, updateUnreadCounts } from "./list/list.ts";
import "./notices.css";
import { showNotAvailable } from "./otherScreens.ts";
import { receivePush, receivePushContent } from "./push/push.ts";
import { compareVersions } from "./push/update.ts";
import { openRemindedBill } from "./reminder.ts";
import { markReadById } from "./status.ts";

/** The functions of notices and pushes that native, views and other features call by name. */
export const names = {
  alertSticky: {
    listAlerts: openNoticeList,
    goToUserNewsAfterLogin: () => openNoticeList("U"),
    getNotificationStickyById: openNoticeById,
    countAlertNews: updateUnreadCounts,
    updateAlertViewStatus: markReadById,
    viewDetail: openNotice,
  },
  extraFeaturesSticky: { showEdit: toggleEditing, cancel: stopEditing, markRead: markChosenRead, remove: deleteChosen },
  TransDetailHistory: {
    getTransactionById: openTransactionDetails,
    getTransDetail4OnlyNotiSticky: openDepositLoanDetails,
    getTransDetailWithoutTrans: openFailureDetails,
    copyToClipboard,
  },
  NotiGift: { getDetailGift: openGift },
  RemindPayment: { goToPaymentFeature: openRemindedBill },
  PromotionOBJ: { getPromotionById: showNotAvailable },
  pushNotification: { pushNotificationReceived: receivePush, pushAction: receivePushContent },
  compareVersion: compareVersions,
};

import { copyToClipboard } from "../screen/copy.ts";
import { viewDetail } from "./detail/detail.ts";
import { getTransactionById, getTransDetail4OnlyNotiSticky, getTransDetailWithoutTrans } from "./detail/transaction.ts";
import { getDetailGift } from "./gift.ts";
import { getNotificationStickyById } from "./list/byId.ts";
import { deleteChosen, markChosenRead, stopEditing, toggleEditing } from "./list/edit.ts";
import { countAlertNews, listAlerts } from "./list/list.ts";
import "./notices.css";
import { sayNotYet } from "./otherScreens.ts";
import { pushAction, pushNotificationReceived } from "./push/push.ts";
import { compareVersion } from "./push/update.ts";
import { goToPaymentFeature } from "./reminder.ts";
import { updateAlertViewStatus } from "./status.ts";

/** What native, markup and remembered calls reach here. */
export const names = {
  alertSticky: {
    listAlerts,
    goToUserNewsAfterLogin: () => listAlerts("U"),
    getNotificationStickyById,
    countAlertNews,
    updateAlertViewStatus,
    viewDetail,
  },
  extraFeaturesSticky: { showEdit: toggleEditing, cancel: stopEditing, markRead: markChosenRead, remove: deleteChosen },
  TransDetailHistory: { getTransactionById, getTransDetail4OnlyNotiSticky, getTransDetailWithoutTrans, copyToClipboard },
  NotiGift: { getDetailGift },
  RemindPayment: { goToPaymentFeature },
  PromotionOBJ: { getPromotionById: sayNotYet },
  pushNotification: { pushNotificationReceived, pushAction },
  compareVersion,
};

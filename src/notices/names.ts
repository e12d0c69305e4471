import { copyToClipboard } from "../screen/copy.ts";
import { getHistoryBankService, getHistoryOVerDraft, getHistorySavingRedeem, loadDataService } from "./detail/bankService.ts";
import { viewDetail } from "./detail/detail.ts";
import { getTransactionById, getTransDetail4OnlyNotiSticky, getTransDetailWithoutTrans } from "./detail/transaction.ts";
import { getDetailGift } from "./gifts/gift.ts";
import * as luckyMoney from "./gifts/luckyMoney.ts";
import { getNotificationStickyById } from "./list/byId.ts";
import { deleteChosen, markChosenRead, stopEditing, toggleEditing } from "./list/edit.ts";
import { countAlertNews, getUserAlertUnview, listAlerts } from "./list/list.ts";
import "./notices.css";
import { getPromotionById } from "./promotion.ts";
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
    getUserAlertUnview,
    updateAlertViewStatus,
    viewDetail,
  },
  extraFeaturesSticky: { showEdit: toggleEditing, cancel: stopEditing, markRead: markChosenRead, remove: deleteChosen },
  TransDetailHistory: { getTransactionById, getTransDetail4OnlyNotiSticky, getTransDetailWithoutTrans, copyToClipboard },
  NotiBankService: { getHistoryBankService, getHistoryOVerDraft, getHistorySavingRedeem, loadDataService },
  NotiGift: {
    getDetailGift,
    gotoDetailLXPage: luckyMoney.gotoDetailLXPage,
    detailLX1: luckyMoney.detailLX1,
    detailLiXi2: luckyMoney.detailLiXi2,
    tksLixi: luckyMoney.tksLixi,
    gotoTksPage: luckyMoney.gotoTksPage,
    gotoLiXiPage: luckyMoney.gotoLiXiPage,
  },
  RemindPayment: { goToPaymentFeature },
  PromotionOBJ: { getPromotionById },
  pushNotification: { pushNotificationReceived, pushAction },
  compareVersion,
};

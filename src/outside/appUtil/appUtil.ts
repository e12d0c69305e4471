import * as checks from "../../core/checks.ts";
import * as dates from "../../core/dates.ts";
import * as values from "../../core/values.ts";
import * as device from "../../native/device.ts";
import * as requestId from "../../native/requestId.ts";
import * as popups from "../../screen/layers/formattedDialog.ts";
import * as tableRows from "../../screen/tableRows.ts";
import * as links from "../../screen/taps/links.ts";
import { bindCalls } from "../../screen/taps/taps.ts";
import * as prompt from "../../session/prompt.ts";
import * as spareMarks from "../spareMarks.ts";
import * as ownChecks from "./checks.ts";
import * as ownDates from "./dates.ts";
import * as ownLinks from "./links.ts";
import * as ownMarks from "./marks.ts";
import * as ownPickers from "./pickers.ts";
import * as ownPopups from "./popups.ts";
import * as ownReplies from "./replies.ts";
import * as ownRequestId from "./requestId.ts";
import * as ownRows from "./rows.ts";
import * as ownSignIn from "./signIn.ts";
import * as ownTexts from "./texts.ts";
import * as ownValues from "./values.ts";

/** The helper functions that other modules call as `AppUtil`. Imports named own… are spread, so their exports' names are published. */
export const AppUtil = {
  // Values, texts and lists
  isArray: values.isArray,
  isDate: values.isDate,
  isFunction: values.isFunction,
  isNull: values.isNull,
  isObject: values.isObject,
  isString: values.isString,
  isTypeNumber: values.isTypeNumber,
  isEmptyObj: values.isEmptyObj,
  isEmptyStr: values.isEmptyStr,
  escape: values.escapeText,
  unEscape: values.unEscape,
  format: values.format,
  replace: values.replace,
  removeUnicode: values.removeUnicode,
  toArrayObject: values.toArrayObject,
  tryParseJSON: values.tryParseJSON,
  urlParamToObject: values.urlParamToObject,
  createEvent: values.createEvent,
  fireWindowEvent: values.fireWindowEvent,
  timeout: values.timeout,
  ...ownValues,
  ...ownReplies,
  ...ownTexts,

  // Dates
  getTimeNow: dates.getTimeNow,
  getClientTime: dates.getClientTime,
  getDateBefore: dates.getDateBefore,
  formatDate: dates.formatDate,
  formatDatePicker: dates.formatDatePicker,
  monthDiff: dates.monthDiff,
  padDigits: dates.padDigits,
  ...ownDates,

  // What a customer may type
  isPhoneNumber: checks.hasPhoneLength,
  isPhoneNumberExactly: checks.isMobileNumber,
  isFirstPhoneNumber: checks.beginsAsMobile,
  formatPhoneNumber: checks.formatPhoneNumber,
  isEmail: checks.isEmail,
  isNumber: checks.isNumber,
  checkSpecial: checks.hasSpecialCharacter,
  checkPerniciousCode: checks.hasForbiddenText,
  clearSpace: checks.clearSpace,
  addCurrency: checks.addCurrency,
  ...ownChecks,

  // The phone, requests and the sign-in
  getAppVersion: device.getAppVersion,
  getChannelCode: device.getChannelCode,
  getDeviceId: device.getDeviceId,
  getOrGenerateDeviceId: device.fetchDeviceId,
  isNativeShow: device.askIfNativeInFront,
  noticeWlCommonInitSuccess: device.noticeWlCommonInitSuccess,
  generateUUID: requestId.makeRandomNumber,
  getClientRequestCount: requestId.getClientRequestCount,
  getClientRequestId: requestId.getClientRequestId,
  showLoginPopup: prompt.openSignInDialog,
  callRememberFunction: prompt.runRememberedCall,
  ...ownRequestId,
  ...ownSignIn,

  // Links, fields and marks
  setEventExternalLink: links.bindLinks,
  setEventOpenImagesInBrowser: spareMarks.bindImageLinks,
  setEvalFnClick: bindCalls,
  buildIconImage: spareMarks.showIconImages,
  setClearEventButton: spareMarks.bindClearButtons,
  setEventSwipeDownUp: spareMarks.bindGuidePanel,
  ...ownLinks,
  ...ownMarks,

  // Rows, pickers and dialogs
  createTable: tableRows.renderRows,
  createTableInfo: tableRows.createTableInfo,
  confirmPopUp: popups.confirmPopUp,
  ...ownRows,
  ...ownPickers,
  ...ownPopups,
};

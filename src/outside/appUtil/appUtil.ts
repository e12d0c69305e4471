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
import * as moduleViews from "../moduleViews.ts";
import * as ownAnswers from "./answers.ts";
import * as ownChecks from "./checks.ts";
import * as ownDates from "./dates.ts";
import * as ownInputs from "./inputs.ts";
import * as ownLinks from "./links.ts";
import * as ownPickers from "./pickers.ts";
import * as ownPopups from "./popups.ts";
import * as ownRequestId from "./requestId.ts";
import * as ownRows from "./rows.ts";
import * as ownSignIn from "./signIn.ts";
import * as ownTexts from "./texts.ts";
import * as ownValues from "./values.ts";

/** The helper functions that other modules call as `AppUtil`. They include all exports of the other files in this folder. */
export const AppUtil = {
  // Values, texts and lists
  isArray: values.isArray,
  isDate: values.isDate,
  isFunction: values.isFunction,
  isNull: values.isNullish,
  isObject: values.isObject,
  isString: values.isString,
  isTypeNumber: values.isTypeNumber,
  isEmptyObj: values.isEmpty,
  isEmptyStr: values.isEmptyText,
  escape: values.escapeText,
  unEscape: values.unescapeText,
  format: values.format,
  replace: values.replaceFirst,
  removeUnicode: values.removeAccents,
  toArrayObject: values.toArray,
  tryParseJSON: values.tryParseJSON,
  urlParamToObject: values.parseQuery,
  createEvent: values.createEvent,
  fireWindowEvent: values.fireWindowEvent,
  timeout: values.sleep,
  ...ownValues,
  ...ownAnswers,
  ...ownTexts,

  // Dates
  getTimeNow: dates.formatNow,
  getClientTime: dates.getClientTime,
  getDateBefore: dates.getDateDaysAgo,
  formatDate: dates.formatDate,
  formatDatePicker: dates.formatDay,
  monthDiff: dates.countMonths,
  padDigits: dates.padDigits,
  ...ownDates,

  // What a customer may type
  isPhoneNumber: checks.hasPhoneLength,
  isPhoneNumberExactly: checks.isMobileNumber,
  isFirstPhoneNumber: checks.hasMobilePrefix,
  formatPhoneNumber: checks.formatPhoneNumber,
  isEmail: checks.isEmail,
  isNumber: checks.isNumber,
  checkSpecial: checks.hasSpecialCharacter,
  checkPerniciousCode: checks.hasForbiddenText,
  clearSpace: checks.removeSpaces,
  addCurrency: checks.addCurrency,
  ...ownChecks,

  // The phone, requests and the sign-in
  getAppVersion: device.getAppVersion,
  getChannelCode: device.getChannelCode,
  getDeviceId: device.askDeviceId,
  getOrGenerateDeviceId: device.loadDeviceId,
  isNativeShow: device.askIfNativeInFront,
  noticeWlCommonInitSuccess: device.tellNativePageIsReady,
  generateUUID: requestId.makeRandomNumber,
  getClientRequestCount: requestId.nextRequestNumber,
  getClientRequestId: requestId.getClientRequestId,
  showLoginPopup: prompt.openSignInDialog,
  callRememberFunction: prompt.runCallAfterSignIn,
  ...ownRequestId,
  ...ownSignIn,

  // Links and fields
  setEventExternalLink: links.bindLinks,
  setEventOpenImagesInBrowser: moduleViews.bindImageLinks,
  setEvalFnClick: bindCalls,
  buildIconImage: moduleViews.showIconImages,
  setClearEventButton: moduleViews.bindClearButtons,
  setEventSwipeDownUp: moduleViews.bindGuidePanel,
  ...ownLinks,
  ...ownInputs,

  // Rows, pickers and dialogs
  createTable: tableRows.makeTableRows,
  createTableInfo: tableRows.makeTable,
  confirmPopUp: popups.openFormattedDialog,
  ...ownRows,
  ...ownPickers,
  ...ownPopups,
};

import * as checks from "../core/checks.ts";
import * as dates from "../core/dates.ts";
import * as forOutsiders from "../core/forOutsiders.ts";
import * as replySearch from "../core/replySearch.ts";
import * as values from "../core/values.ts";
import * as device from "../native/device.ts";
import * as requestId from "../native/requestId.ts";
import * as fields from "../screen/fields/fields.ts";
import * as marks from "../screen/fields/marks.ts";
import * as pickers from "../screen/layers/pickers.ts";
import * as popups from "../screen/layers/popups.ts";
import * as rows from "../screen/rows.ts";
import * as links from "../screen/taps/links.ts";
import { setEvalFnClick } from "../screen/taps/taps.ts";
import { getAccountClass } from "../session/codes.ts";
import * as prompt from "../session/prompt.ts";
import { i18nReplace } from "../texts/texts.ts";

export const AppUtil = {
  // Values, texts and lists
  isArray: values.isArray,
  isDate: values.isDate,
  isFunction: values.isFunction,
  isNull: values.isNull,
  isObject: values.isObject,
  isRegExp: values.isRegExp,
  isString: values.isString,
  isTypeNumber: values.isTypeNumber,
  isEmptyObj: values.isEmptyObj,
  isEmptyStr: values.isEmptyStr,
  isJsonString: values.isJsonString,
  contains: values.contains,
  endsWidth: values.endsWidth,
  startsWidth: values.startsWidth,
  escape: values.escape,
  unEscape: values.unEscape,
  format: values.format,
  replace: values.replace,
  trim: values.trim,
  stripTags: values.stripTags,
  removeUnicode: values.removeUnicode,
  copyArray: values.copyArray,
  inArray: values.inArray,
  toArrayObject: values.toArrayObject,
  removeItemDuplicateArray: values.removeItemDuplicateArray,
  removeNil: values.removeNil,
  tryParseJSON: values.tryParseJSON,
  getValueFromJson: values.getValueFromJson,
  valueOf: values.valueOf,
  urlParamToObject: values.urlParamToObject,
  createEvent: values.createEvent,
  fireWindowEvent: values.fireWindowEvent,
  timeout: values.timeout,
  getResponse: replySearch.getResponse,
  objGetValue: replySearch.objGetValue,
  objSetValue: replySearch.objSetValue,
  createHtmlNotEmpty: forOutsiders.createHtmlNotEmpty,
  ensureArray: forOutsiders.ensureArray,
  ensureNotNull: forOutsiders.ensureNotNull,
  extractText: forOutsiders.extractText,
  findAllIndexOf: forOutsiders.findAllIndexOf,
  fireDocumentEvent: forOutsiders.fireDocumentEvent,
  isLink: forOutsiders.isLink,
  isMatchRegex: forOutsiders.isMatchRegex,
  matches: forOutsiders.matches,
  refreshElement: forOutsiders.refreshElement,
  startsWith: forOutsiders.startsWith,
  i18nReplace,

  // Dates
  getTimeNow: dates.getTimeNow,
  getClientTime: dates.getClientTime,
  getDateBefore: dates.getDateBefore,
  formatDate: dates.formatDate,
  formatDateString: dates.formatDateString,
  formatDatePicker: dates.formatDatePicker,
  toDayDateFormat: dates.toDayDateFormat,
  toDayDateFormat2: dates.toDayDateFormat2,
  stringToDate: dates.stringToDate,
  compareDate: dates.compareDate,
  monthDiff: dates.monthDiff,
  padDigits: dates.padDigits,

  // What a customer may type
  isPhoneNumber: checks.isPhoneNumber,
  isPhoneNumberExactly: checks.isPhoneNumberExactly,
  isFirstPhoneNumber: checks.isFirstPhoneNumber,
  formatPhoneNumber: checks.formatPhoneNumber,
  isEmail: checks.isEmail,
  isName: checks.isName,
  isNumber: checks.isNumber,
  isNumberAndLetter: checks.isNumberAndLetter,
  isUniqueValue: checks.isUniqueValue,
  isVersionNumber: checks.isVersionNumber,
  checkSpecial: checks.checkSpecial,
  checkSpecialApart: checks.checkSpecialApart,
  checkPerniciousCode: checks.checkPerniciousCode,
  clearSpace: checks.clearSpace,
  addCurrency: checks.addCurrency,

  // The phone, requests and the sign-in
  getAppVersion: device.getAppVersion,
  getDeviceId: device.getDeviceId,
  getOrGenerateDeviceId: device.getOrGenerateDeviceId,
  isNativeShow: device.isNativeShow,
  noticeWlCommonInitSuccess: device.noticeWlCommonInitSuccess,
  generateRequestId: requestId.generateRequestId,
  generateUUID: requestId.generateUUID,
  getChannelCode: requestId.getChannelCode,
  getClientRequestCount: requestId.getClientRequestCount,
  getClientRequestId: requestId.getClientRequestId,
  getClientRequestIdFromNative: requestId.getClientRequestIdFromNative,
  isLogin: prompt.isLogin,
  showLoginPopup: prompt.showLoginPopup,
  showLoginPopup1: prompt.showLoginPopup1,
  callRememberFunction: prompt.callRememberFunction,
  findNearly: prompt.findNearly,

  // Links, fields and marks
  openExternalUrl: links.openExternalUrl,
  setEventExternalLink: links.setEventExternalLink,
  setEventOpenImagesInBrowser: links.setEventOpenImagesInBrowser,
  setEvalFnClick,
  setOpacity: fields.setOpacity,
  asSwitchApply: marks.asSwitchApply,
  buildIconImage: marks.buildIconImage,
  enableBtn: marks.enableBtn,
  hiddenIconHeader: marks.hiddenIconHeader,
  iCheckApply: marks.iCheckApply,
  setClearEventButton: marks.setClearEventButton,
  setEventSwipeDownUp: marks.setEventSwipeDownUp,
  setPlaceHolderInputDate: marks.setPlaceHolderInputDate,
  setStatusInput: marks.setStatusInput,

  // Rows, pickers and dialogs
  createTable: rows.renderRows,
  createElSpan: (list: rows.Row[]) => rows.renderRows(list, "paragraphs"),
  createList: rows.createList,
  createTableInfo: rows.createTableInfo,
  selectList: pickers.selectList,
  selectRadio: pickers.selectRadio,
  showListSelected: pickers.showListSelected,
  toggleBgOverlay: pickers.toggleBgOverlay,
  confirmPopUp: popups.confirmPopUp,
  confirmPopUp1: popups.confirmPopUp1,

  getAccountClass,
};

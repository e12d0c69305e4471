import * as adapter from "../backend/adapter.ts";
import { callAPI, openGuard, query, queryDoVerify, serviceResultError, serviceReturnFailure } from "../backend/client.ts";
import { openManualHybrid } from "../backend/manual.ts";
import * as requestHeader from "../backend/requestHeader.ts";
import * as checks from "../core/checks.ts";
import * as dates from "../core/dates.ts";
import * as forOutsiders from "../core/forOutsiders.ts";
import { log } from "../core/log.ts";
import * as replySearch from "../core/replySearch.ts";
import * as values from "../core/values.ts";
import * as accountSource from "../funds/accountSource.ts";
import { listAccountVi } from "../funds/customerAccounts.ts";
import { getAdapter } from "../native/adapters.ts";
import * as device from "../native/device.ts";
import * as plugins from "../native/plugins.ts";
import * as requestId from "../native/requestId.ts";
import { alignRows } from "../screen/alignRows.ts";
import * as fields from "../screen/fields/fields.ts";
import * as marks from "../screen/fields/marks.ts";
import * as dialogs from "../screen/layers/dialogs.ts";
import * as pickers from "../screen/layers/pickers.ts";
import * as popups from "../screen/layers/popups.ts";
import * as header from "../screen/pages/header.ts";
import { backPage, gotoSettingsPage } from "../screen/pages/navigation.ts";
import * as rows from "../screen/rows.ts";
import * as links from "../screen/taps/links.ts";
import * as taps from "../screen/taps/taps.ts";
import { getAccountClass } from "../session/codes.ts";
import * as prompt from "../session/prompt.ts";
import { checkLogout } from "../session/session.ts";
import * as texts from "../texts/texts.ts";

// The objects under which outsiders know the app's functions. Code inside imports the function that it needs.

export const AppUtil = {
  ...values,
  ...dates,
  ...checks,
  ...replySearch,
  ...forOutsiders,
  ...requestId,
  ...device,
  ...links,
  ...marks,
  ...pickers,
  ...rows,
  ...popups,
  ...prompt,
  ...accountSource,
  createTable: rows.renderRows,
  createElSpan: (list: rows.Row[]) => rows.renderRows(list, "paragraphs"),
  setEvalFnClick: taps.setEvalFnClick,
  clearText: fields.clearText,
  setOpacity: fields.setOpacity,
  i18nReplace: texts.i18nReplace,
  listAccountVi,
  getAccountClass,
};

export const App = {
  ...fields,
  ...taps,
  log,
  getAdapter,
  popUp: { show: dialogs.popUp },
  confirm: { show: dialogs.confirm, showImage: dialogs.showImage },
  SimpleDialog: { show: dialogs.simpleDialog },
  showToast: dialogs.showToast,
  popUpGift: popups.popUpGift,
};

export const Plugins = { ...plugins, callAPI, gotoSettingsPage };

export const UIHeader = { ...header, backPage, openManualHybrid };

/** Outside, a call also names the service, of which there is one. */
export const ClientService = {
  ...requestHeader,
  zelvo: "zelvo",
  openGuard,
  query: (_service: string, ...call: Parameters<typeof query>) => query(...call),
  queryDoVerify: (_service: string, ...call: Parameters<typeof queryDoVerify>) => queryDoVerify(...call),
  serviceResultError,
  serviceReturnFailure,
};

export const { ZelvoService, TransactionService } = adapter;
export const ActionController = { checkLogout };
export const i18n = { ...texts, getText: texts.findText };
export const DeviceHelper = device;
export const { PhotoViewer, BrowserView } = device;
export const NativeDevice = {
  getScreenSize: device.getScreenSize,
  getScreenDisplaySize: device.getScreenDisplaySize,
  closeKeyBoard: plugins.closeKeyBoard,
  showKeyBoard: plugins.showKeyBoard,
};
export const AlignTool = { autoAlignment: alignRows };

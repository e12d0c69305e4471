import { log } from "../core/log.ts";
import { getAdapter } from "../native/plugins.ts";
import * as fields from "../screen/fields/fields.ts";
import * as dialogs from "../screen/layers/dialogs.ts";
import { popUpGift } from "../screen/layers/popups.ts";
import * as taps from "../screen/taps/taps.ts";

export const App = {
  log,
  getAdapter,
  focus: fields.focus,
  clearElement: fields.clearElement,
  setValueElement: fields.setValueElement,
  getValueElement: fields.getValueElement,
  setReadOnly: fields.setReadOnly,
  setActive: fields.setActive,
  changeButtonLabel: fields.changeButtonLabel,
  bindClick: taps.bindClick,
  bindEvent: taps.bindEvent,
  bindOnEvent: taps.bindOnEvent,
  bindPageShow: taps.bindPageShow,
  bindPageInit: taps.bindPageInit,
  bindBeforeHide: taps.bindBeforeHide,
  popUp: { show: dialogs.popUp },
  confirm: { show: dialogs.confirm, showImage: dialogs.showImage },
  SimpleDialog: { show: dialogs.simpleDialog },
  showToast: dialogs.showToast,
  popUpGift: { init: popUpGift.init, show: popUpGift.show, close: popUpGift.close },
};

import { log } from "../../core/log.ts";
import { giftCard } from "../../notices/push/giftCard.ts";
import * as fields from "../../screen/fields/fields.ts";
import * as dialogs from "../../screen/layers/dialogs.ts";
import * as taps from "../../screen/taps/taps.ts";
import { getAdapter } from "./adapters.ts";
import { showImage, showToast } from "./dialogs.ts";
import * as ownEvents from "./events.ts";
import * as ownFields from "./fields.ts";

export const App = {
  log,
  focus: fields.focusInput,
  bindClick: taps.bindClick,
  bindEvent: taps.bindEvent,
  ...ownFields,
  ...ownEvents,
  getAdapter,
  popUp: { show: dialogs.popUp },
  confirm: { show: dialogs.openTwoButtonDialog, showImage },
  SimpleDialog: { show: dialogs.openDialog },
  showToast,
  popUpGift: giftCard,
};

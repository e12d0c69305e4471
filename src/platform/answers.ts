import type { ActionName, PluginName } from "./messages.ts";

/** A plugin of native's and one of its actions, such as "AppPlugin.sign". */
type ActionPath = { [P in PluginName]: `${P}.${ActionName<P>}` }[PluginName];

const ANSWERED_BY_CUSTOMER: readonly ActionPath[] = [
  "AppPlugin.activeSoftOTP",
  "AppPlugin.openProviderSelection",
  "AppPlugin.pickContact",
  "AppPlugin.registerSoftOTP",
  "AppPlugin.selectDate",
  "AppPlugin.showDatePicker",
  "AppPlugin.showList",
  "AreaPlugin.openAreaVC",
  "CameraPlugin.chooseTypePicker",
  "KeyboardPlugin.init",
  "KeyboardPlugin.show",
  "KMTokoraPopupPlugin.open",
  "OTPPlugin.openOTP",
  "Platform.openPage",
  "Platform.openWindow",
  "SimpleDialogPlugin.show",
  "SimpleDialogPlugin.showImage",
  "TakePhotoPlugin.choosePhoto",
  "TakePhotoPlugin.takePhotoPicker",
  "TakePhotoPlugin.takePhotoPickerWithCommand",
  "TokoraBottomPlugin.openTokoraBottom",
  "TransactionHistoryPlugin.show",
];

/** True for an action that waits for the customer, such as "AppPlugin.showList". Native may answer it late or never. */
export const waitsForCustomer = (actionPath: string): boolean => ANSWERED_BY_CUSTOMER.some((path) => path === actionPath);

const OTP_ACTION: ActionPath = "OTPPlugin.openOTP";

type AnswerType = "boolean" | "string" | "object" | "undefined";

/** The types that an answer may have, for the actions on which a payment depends. */
const ANSWER_TYPES: { [path in ActionPath]?: AnswerType[] } = {
  "AdapterPlugin.invoke": ["object"],
  "AppPlugin.getMobileConfig": ["object", "string"],
  "AppPlugin.isNativeShow": ["boolean"],
  "AppPlugin.showList": ["object", "undefined"],
  "AppPlugin.sign": ["string"],
  "LanguagePlugin.currentLanguage": ["string"],
  "SimpleDialogPlugin.show": ["boolean", "string"],
};

/**
 * Checks the type of native's answer to an action, such as "AppPlugin.sign". If it is wrong, returns a text for the log, which contains no
 * secrets. `more` is native's sign that it will answer again.
 */
export function describeWrongAnswer(path: string, { value, more }: { value?: unknown; more?: boolean }): string | undefined {
  if (path === OTP_ACTION && !more) return `${path} has answered without "more": the next code won't be heard`;
  const types: readonly string[] | undefined = ANSWER_TYPES[path as ActionPath];
  if (!types || types.includes(typeof value)) return undefined;
  return `${path} has answered with the type ${typeof value} in place of ${types.join(" or ")}`;
}

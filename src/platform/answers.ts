import type { ActionName, PluginName } from "./messages.ts";

/** Plugin and action of native's, such as "AppPlugin.sign". */
type ActionPath = { [P in PluginName]: `${P}.${ActionName<P>}` }[PluginName];

/** Actions that wait for the customer: native answers when they have chosen or entered something, or never. */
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

/** True for an action that waits for the customer, so that a late answer is no mistake of native's. */
export const isAnsweredByCustomer = (path: string): boolean => ANSWERED_BY_CUSTOMER.some((one) => one === path);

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

/** Returns what is wrong with an answer of native's, or undefined. The text names only the answer's type, as its value may be a secret. */
export function findAnswerProblem(path: string, { value, more }: { value?: unknown; more?: boolean }): string | undefined {
  if (path === OTP_ACTION && !more) return `${path} has answered without "more": the next code won't be heard`;
  const kinds: readonly string[] | undefined = ANSWER_TYPES[path as ActionPath];
  if (!kinds || kinds.includes(typeof value)) return undefined;
  return `${path} has answered with the type ${typeof value} in place of ${kinds.join(" or ")}`;
}

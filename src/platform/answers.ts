import type { ActionName, PluginName } from "./messages.ts";

/** "AppPlugin.sign" */
type Path = { [P in PluginName]: `${P}.${ActionName<P>}` }[PluginName];

/** These wait for the customer: native answers once they are done, or never. */
const BY_HAND: readonly Path[] = [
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

export const isByHand = (path: string): boolean => BY_HAND.some((one) => one === path);

const CODE: Path = "OTPPlugin.openOTP";

type Kind = "boolean" | "string" | "object" | "undefined";

/** What kinds of answer there are to the questions on which a payment depends. */
const KINDS: { [path in Path]?: Kind[] } = {
  "AdapterPlugin.invoke": ["object"],
  "AppPlugin.getMobileConfig": ["object", "string"],
  "AppPlugin.isNativeShow": ["boolean"],
  "AppPlugin.showList": ["object", "undefined"],
  "AppPlugin.sign": ["string"],
  "LanguagePlugin.currentLanguage": ["string"],
  "SimpleDialogPlugin.show": ["boolean", "string"],
};

/** What is wrong with an answer, by its kind alone: it may hold a secret. */
export function problemWithAnswer(path: string, { value, more }: { value?: unknown; more?: boolean }): string | undefined {
  if (path === CODE && !more) return `${path} has answered without "more": the next code won't be heard`;
  const kinds: readonly string[] | undefined = KINDS[path as Path];
  if (!kinds || kinds.includes(typeof value)) return undefined;
  return `${path} has answered with the type ${typeof value} in place of ${kinds.join(" or ")}`;
}

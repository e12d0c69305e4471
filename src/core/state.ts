import { begin, type Scope } from "./scope.ts";

/** A call that waits for a sign-in: a published name and its arguments. */
export interface RememberedCall {
  name: string;
  varible: unknown[];
}

/** What the screens share while they pass the user on: emptied as a whole at every reset of the session. */
export interface Scratch {
  /** True from a back action until the next page shows. */
  backFunc?: boolean;
  headerHtml?: string;
  headerSearchHtml?: string;
  footerHtml?: string;
  uiPayList?: unknown[];
  listProducts?: unknown;
  mainNode?: unknown;
  timeOutScrollViewAutomatic?: number;
}

/** The signed-in customer, as the bank has them on file. */
export interface Customer {
  customerId?: string;
  customerNo?: string;
  customerName?: string;
  uniqueId?: string;
  uniqueValue?: string;
  email?: string;
  mobilePhone?: string;
  fullAddress?: string;
  cifNo?: string;
  /** How they have been identified. */
  identifyId?: string;
  registerInfoBy?: string;
  registerVerifyStatus?: string;
}

const signedOut = () => ({
  USER: "" as string | number,
  USERID: "",
  SESID: "",
  USDFA: "",
  USCIF: "",
  CUSNO: "",
  CUSTOMER_INFO: {} as Customer,
  VERIFY_TRANS: "",
  VERIFY_TRANS_APP: "",
  VERIFY_TRANS_AMOUNT: "",
  ID_OTP: "",
  OTP_STATUS: "1",
  STORAGE: {} as Scratch,
});

/** Everything that more than one screen reads, in one place. Each member names its writer where there is more than one. */
export const state = {
  ...signedOut(),

  // Outlive a sign-out, until the next sign-in replaces them
  CUSID: "",
  ACCOUNT_NO: "",
  ACCOUNT_CLASS: "",
  USER_AVATAR: "",
  MadocConfig: [] as string[],
  rememberFunction: {} as RememberedCall | Record<string, never>,

  // The phone: written at start-up
  PLATFORM: undefined as string | undefined,
  PLATFORM_VERSION: undefined as string | undefined,
  ENVIRONMENT: undefined as "ANDROID" | "IOS" | "PREVIEW" | undefined,
  DEVICE_ID: undefined as string | undefined,
  DEVICE_NAME: undefined as string | undefined,
  SYSTEM_CODE: "",
  APP_VERSION: "",
  SCREEN_SIZE: {} as { height?: number; visible?: number },

  // The keyboard: written by its plugin's answers
  KEYBOARD_STATUS: "close" as "open" | "close",
  DISPLAY_KEYBOARD_HEIGHT: 0,

  /** When the user would count as gone. Nothing reads it. */
  date_future: new Date(),
};

export const isSignedIn = (): boolean => Boolean(state.USER && state.SESID);

let session = begin();

/** Over after the next sign-out: what was asked before it must not act for the next customer. */
export const thisSession = (): Scope => session;

export function resetSession(): void {
  Object.assign(state, signedOut());
  session.end();
  session = begin();
}

/** The currency sign that code writes after amounts by itself. */

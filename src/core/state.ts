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

/** Everything that more than one screen reads, in one place. Each member names its writer where there is more than one. */
export const state = {
  STORAGE: {} as Scratch,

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
};

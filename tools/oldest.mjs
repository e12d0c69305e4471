/** The versions of the oldest web views that run the app. The build writes code for them, and `npm run check` reports what they lack. */
export const OLDEST_WEB_VIEWS = { webview_android: 105, webview_ios: 15.5 };

/** Features that these web views may lack, as the app works without them. */
export const OPTIONAL_FEATURES = [
  "Window.requestIdleCallback",
  "overscroll-behavior",
  "overscroll-behavior-x",
  "resize",
  "scrollbar-width",
  "text-wrap",
  // The style sheets also have the older names of these, with "-webkit-"
  "mask",
  "text-size-adjust",
  "user-select",
];

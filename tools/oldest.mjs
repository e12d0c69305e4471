/** The oldest web views that the app runs in. The build writes for them, and `npm run check` reports what they lack. */
export const OLDEST = { webview_android: 105, webview_ios: 15.5 };

/** Features that one of them may lack, as the app works without them. */
export const SPARE = [
  "Window.requestIdleCallback",
  "overscroll-behavior",
  "overscroll-behavior-x",
  "resize",
  "scrollbar-width",
  "text-wrap",
  // These are written beside their older names with "-webkit-"
  "mask",
  "text-size-adjust",
  "user-select",
];

// Runs before the app. Shows a notice when the web view is too old for the app, or when the app can't start.
// Very old web views must be able to run this file: write only JavaScript of 2015, and don't rely on a style sheet.
(() => {
  // The newest features that the app needs. tools/oldest.mjs names the oldest web views that have them
  const isUpToDate =
    Object.hasOwn &&
    window.reportError &&
    window.structuredClone &&
    "inert" in HTMLElement.prototype &&
    CSS.supports("selector(:has(a))");
  const { webkit: { messageHandlers: { NativeDoor: iphoneDoor } = {} } = {} } = window;

  window.sayItCannotStart = () => {
    showNotice(
      ["Ứng dụng chưa mở được", "Quý khách vui lòng đóng ứng dụng rồi mở lại."],
      ["The app can't start", "Please close the app and open it again."],
    );
    // The app has already waited in vain for native's answer to "start"
    stayInFront().comeUp();
  };
  if (isUpToDate) return;

  window.isWebViewTooOld = true;
  const [vi, en] = iphoneDoor
    ? [
        "Quý khách vui lòng mở Cài đặt > Cài đặt chung > Cập nhật phần mềm, rồi mở lại ứng dụng.",
        "Please open Settings > General > Software Update, then open the app again.",
      ]
    : [
        "Quý khách vui lòng mở Google Play, cập nhật “Android System WebView” và “Chrome”, rồi mở lại ứng dụng.",
        "Please open Google Play, update “Android System WebView” and “Chrome”, then open the app again.",
      ];
  showNotice(["Điện thoại cần được cập nhật để dùng Moravo", vi], ["Your phone needs an update to run Moravo", en]);
  if (iphoneDoor || window.NativeDoor) stayInFront().ask("Platform", "start");

  function showNotice([title, text], [englishTitle, englishText]) {
    const notice = document.createElement("main");
    notice.style.cssText =
      "position:fixed;top:0;left:0;width:100%;height:100%;box-sizing:border-box;overflow:auto;padding:64px 24px 24px;background:#fff;color:#16202c;font:17px/1.5 sans-serif";
    const add = (name, lang, text, style) => {
      const element = document.createElement(name);
      element.lang = lang;
      element.textContent = text;
      // The app's style sheet would otherwise hide one of the two languages
      element.style.cssText = `display:block;${style}`;
      notice.appendChild(element);
    };
    const titleStyle = "margin:0 0 8px;font-size:22px;line-height:1.3;font-weight:bold";
    add("h1", "vi", title, titleStyle);
    add("p", "vi", text, "margin:0 0 40px");
    add("h1", "en", englishTitle, titleStyle);
    add("p", "en", englishText, "margin:0");
    document.body.textContent = "";
    document.body.appendChild(notice);
  }

  /** Keeps the notice in front when native opens a service. The back key leads to native's own screens. */
  function stayInFront() {
    const door = iphoneDoor || window.NativeDoor;
    let calls = 0;
    const ask = (plugin, action) => {
      calls += 1;
      door.postMessage(JSON.stringify({ id: calls, plugin, action, args: [] }));
    };
    const comeUp = () => {
      ask("DevicePlugin", "wlCommonInitSuccess");
      ask("Platform", "hideSplash");
      ask("AppPlugin", "switchToHybrid");
    };
    const receive = (text) => {
      const message = JSON.parse(text);
      // The answer to "start"
      if (message.id === 1 && calls === 1) comeUp();
      if (message.action) ask("AppPlugin", "switchToHybrid");
      if (message.event === "backbutton") ask("AppPlugin", "switchToNative");
    };
    window.PageDoor = { receive };
    return { ask, comeUp };
  }
})();

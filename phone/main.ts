import { openPhone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { showWorkbench } from "./workbench.ts";

const platform = new URLSearchParams(location.search).has("ios") ? "iOS" : "Android";

const body = el("div", { class: "body" });
document.body.append(body);
const phone = openPhone(body, { platform });
if (platform === "Android") {
  // The key must not take the focus: with the soft keyboard open it only closes that
  const onmousedown = (event: Event) => event.preventDefault();
  body.append(el("button", { class: "back-key", "aria-label": "Phím quay lại", onmousedown, onclick: () => phone.back() }));
}
showWorkbench(phone, body);

// On a real phone the browser's own back key works as the stand-in phone's.
if (matchMedia("(max-width: 899px)").matches) {
  history.pushState(null, "");
  addEventListener("popstate", () => {
    history.pushState(null, "");
    phone.back();
  });
}

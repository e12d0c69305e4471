import { openPhone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { showWorkbench } from "./workbench.ts";

const platform = new URLSearchParams(location.search).has("ios") ? "iOS" : "Android";

const body = el("div", { class: "body" });
document.body.append(body);
const phone = openPhone(body, { platform });
if (platform === "Android") {
  // If the key took the focus, the soft keyboard would close, and the key would then leave the page, too
  const onmousedown = (event: Event) => event.preventDefault();
  body.append(el("button", { class: "back-key", "aria-label": "Phím quay lại", onmousedown, onclick: () => phone.back() }));
}
showWorkbench(phone, body);

// On a real phone the browser's back key works as that of the stand-in phone
if (matchMedia("(max-width: 899px)").matches) {
  history.pushState(null, "");
  addEventListener("popstate", () => {
    history.pushState(null, "");
    phone.back();
  });
}

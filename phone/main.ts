import { openPhone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { layWorkbench } from "./workbench.ts";

const platform = new URLSearchParams(location.search).has("ios") ? "iOS" : "Android";

const body = el("div", { class: "body" });
document.body.append(body);
const phone = openPhone(body, { platform });
if (platform === "Android") {
  // It leaves the focus where it is: with the soft keyboard open, it only closes that
  const onmousedown = (event: Event) => event.preventDefault();
  body.append(el("button", { class: "back-key", "aria-label": "Phím quay lại", onmousedown, onclick: () => phone.back() }));
}
layWorkbench(phone, body);

// In the hand the browser has a back key of its own: there it is the phone's
if (matchMedia("(max-width: 899px)").matches) {
  history.pushState(null, "");
  addEventListener("popstate", () => {
    history.pushState(null, "");
    phone.back();
  });
}

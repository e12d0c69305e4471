import { openPhone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { layWorkbench } from "./workbench.ts";

const platform = new URLSearchParams(location.search).has("ios") ? "iOS" : "Android";
const language = localStorage.getItem("phone.language") === "en" ? "en" : "vi";

const body = el("div", { class: "body" });
document.body.append(body);
const phone = openPhone(body, { platform, language });
body.append(el("button", { class: "back-key", "aria-label": "Phím quay lại", onclick: () => phone.back() }));
layWorkbench(phone, body);

// The phone's browser has a back key of its own: there it is the one to press
history.pushState(null, "");
addEventListener("popstate", () => {
  history.pushState(null, "");
  phone.back();
});

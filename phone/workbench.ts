import type { NewsKind } from "./bank/notices/news.ts";
import { PUSHED } from "./bank/notices/notices.ts";
import { TROUBLES } from "./bank/troubles.ts";
import type { Phone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { sendPush } from "./shell/home/push.ts";
import { applyTextSize } from "./shell/textSize.ts";

/**
 * Shows the workbench beside the phone, with what a finger on the screen can't do: troubles of the bank, calls of the page's
 * functions, push messages and settings.
 */
export function showWorkbench(phone: Phone, body: HTMLElement): void {
  document.body.append(
    el(
      "aside",
      { class: "bench", "aria-label": "Bàn thử" },
      makeTroubleForm(phone),
      makeCallForm(phone),
      makePushForm(phone),
      makeSettings(phone, body),
    ),
  );
}

function makeTroubleForm({ bank }: Phone): HTMLElement {
  const troubles = Object.entries(TROUBLES);
  return makeForm("Ngân hàng trả lời lần tới", "Đặt", [makeSelect("trouble", troubles)], (filled) =>
    bank.next(filled("trouble") as keyof typeof TROUBLES),
  );
}

const makeCallForm = (phone: Phone) =>
  makeForm(
    "Gọi hàm của trang",
    "Gọi",
    [
      el("input", { name: "function", value: "RouteHelper.redirectContactPage", "aria-label": "Tên hàm" }),
      el("textarea", {
        name: "params",
        rows: 3,
        placeholder: "Tham số, mỗi dòng một giá trị, dạng chữ hoặc JSON",
        "aria-label": "Tham số",
      }),
    ],
    (filled) => phone.call(filled("function"), ...filled("params").split("\n").filter(Boolean)),
  );

/** Makes the form that sends a push message about a new notice, either now or as the app starts. */
function makePushForm(phone: Phone): HTMLElement {
  const kinds = PUSHED.map(([kind, [vi]]) => [kind, vi] as [string, string]);
  const when: [string, string][] = [
    ["now", "Gửi ngay"],
    ["start", "Khởi động lại ứng dụng, rồi gửi"],
  ];
  return makeForm("Gửi thông báo đẩy", "Gửi", [makeSelect("kind", kinds), makeSelect("when", when)], (filled) => {
    const send = () => sendPush(phone, filled("kind") as NewsKind);
    if (filled("when") === "now") return send();
    phone.screen.addEventListener("started", send, { once: true });
    phone.bringForward("native");
    phone.reload();
  });
}

function makeSettings(phone: Phone, body: HTMLElement): HTMLElement {
  const other = phone.platform === "iOS" ? "Android" : "iOS";
  const toggle = (name: string, on: boolean, set: (on: boolean) => void) => {
    const box = el("input", { type: "checkbox", checked: on, onchange: () => set(box.checked) });
    return el("label", {}, box, name);
  };
  const reset = () => {
    localStorage.clear();
    sessionStorage.clear();
    location.reload();
  };
  return el(
    "section",
    {},
    el("h2", {}, "Điện thoại"),
    toggle("Màn hình nhỏ", false, (on) => body.classList.toggle("small", on)),
    toggle("Chữ lớn gấp đôi", false, (on) => {
      phone.textSize = on ? 200 : 100;
      applyTextSize(phone);
    }),
    toggle("Bàn phím ảo", phone.softKeyboard, (on) => {
      phone.softKeyboard = on;
    }),
    toggle("Có kết nối mạng", phone.online, (on) => {
      phone.online = on;
      phone.send({ event: on ? "connected" : "disconnected" });
    }),
    toggle("Cả dịch vụ chưa ra mắt", Boolean(phone.device.allServices), (on) => {
      phone.storage.setItem("phone.allServices", on ? "yes" : "no");
      // The page asks for this only when it starts
      location.reload();
    }),
    el("a", { href: other === "iOS" ? "?ios" : "?" }, `Đổi sang máy ${other}`),
    el("button", { onclick: reset }, "Xóa dữ liệu, bắt đầu lại"),
  );
}

/** Makes a small form. `run` is called when it is sent, with a function that returns a field's value by its name. */
function makeForm(
  title: string,
  button: string,
  [first, ...more]: Node[],
  run: (filled: (name: string) => string) => void,
): HTMLElement {
  const send = (event: Event) => {
    event.preventDefault();
    const filled = new FormData(form);
    run((name) => String(filled.get(name) ?? ""));
  };
  const form = el("form", { onsubmit: send }, el("h2", {}, title), first, el("button", {}, button), ...more);
  return form;
}

const makeSelect = (name: string, options: [value: string, label: string][]) =>
  el("select", { name, "aria-label": name }, ...options.map(([value, label]) => el("option", { value }, label)));

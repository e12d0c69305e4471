import type { NewsKind } from "./bank/notices/news.ts";
import { NEWS_WITH_PUSH } from "./bank/notices/notices.ts";
import { TROUBLES } from "./bank/troubles.ts";
import type { Phone } from "./phone.ts";
import { el } from "./shell/element.ts";
import { sendPush } from "./shell/home/push.ts";
import { applyTextSize } from "./shell/textSize.ts";

/** Shows the workbench beside the phone. Its forms prepare troubles of the bank, call the page, send push messages and change settings. */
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
  return makeForm("Ngân hàng trả lời lần tới", "Đặt", [makeSelect("trouble", troubles)], (readField) =>
    bank.answerNext(readField("trouble") as keyof typeof TROUBLES),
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
    (readField) => phone.callPage(readField("function"), ...readField("params").split("\n").filter(Boolean)),
  );

/** Makes the form that adds a notice and sends the push message about it, either now or when the app has restarted. */
function makePushForm(phone: Phone): HTMLElement {
  const kinds = NEWS_WITH_PUSH.map(([kind, [vi]]) => [kind, vi] as [string, string]);
  const when: [string, string][] = [
    ["now", "Gửi ngay"],
    ["start", "Khởi động lại ứng dụng, rồi gửi"],
  ];
  return makeForm("Gửi thông báo đẩy", "Gửi", [makeSelect("kind", kinds), makeSelect("when", when)], (readField) => {
    const send = () => sendPush(phone, readField("kind") as NewsKind);
    if (readField("when") === "now") return send();
    phone.screen.addEventListener("started", send, { once: true });
    phone.bringForward("native");
    phone.reload();
  });
}

function makeSettings(phone: Phone, body: HTMLElement): HTMLElement {
  const other = phone.platform === "iOS" ? "Android" : "iOS";
  const makeToggle = (name: string, on: boolean, set: (on: boolean) => void) => {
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
    makeToggle("Màn hình nhỏ", false, (on) => body.classList.toggle("small", on)),
    makeToggle("Chữ lớn gấp đôi", false, (on) => {
      phone.textSize = on ? 200 : 100;
      applyTextSize(phone);
    }),
    makeToggle("Bàn phím ảo", phone.softKeyboard, (on) => {
      phone.softKeyboard = on;
    }),
    makeToggle("Có kết nối mạng", phone.online, (on) => {
      phone.online = on;
      phone.sendToPage({ event: on ? "connected" : "disconnected" });
    }),
    makeToggle("Cả dịch vụ chưa ra mắt", Boolean(phone.device.allServices), (on) => {
      phone.storage.setItem("phone.allServices", on ? "yes" : "no");
      // The page reads this only when it starts
      location.reload();
    }),
    el("a", { href: other === "iOS" ? "?ios" : "?" }, `Đổi sang máy ${other}`),
    el("button", { onclick: reset }, "Xóa dữ liệu, bắt đầu lại"),
  );
}

/** Makes a form. `onSubmit` gets a function that returns a field's value by the field's name. */
function makeForm(
  title: string,
  button: string,
  [first, ...more]: Node[],
  onSubmit: (readField: (name: string) => string) => void,
): HTMLElement {
  const send = (event: Event) => {
    event.preventDefault();
    const filled = new FormData(form);
    onSubmit((name) => String(filled.get(name) ?? ""));
  };
  const form = el("form", { onsubmit: send }, el("h2", {}, title), first, el("button", {}, button), ...more);
  return form;
}

const makeSelect = (name: string, options: [value: string, label: string][]) =>
  el("select", { name, "aria-label": name }, ...options.map(([value, label]) => el("option", { value }, label)));

import { beforeEach, expect, test, vi } from "vitest";
import { confirmPopUp, popUpGift } from "./popups.ts";

const el = (id: string) => document.getElementById(id) as HTMLElement;

beforeEach(() => {
  document.body.innerHTML = `
    <div class="bg-popup-new hidden"><div class="title"><p>Thông báo</p></div><div class="main"></div>
      <p class="btn-cancel"><button id="btnCancel"></button></p><p class="btn-ok"><button id="btnOk"></button></p></div>
    <button id="popup_btn1">Đóng</button>
    <div class="bg-noti-gift hidden"><div id="notiGift_noti">
      <div class="__title"><img id="notiGift_avatar"><b id="notiGift_nameSender"></b><b id="notiGift_phoneSender"></b></div>
      <img id="notiGift_icon"><p id="notiGift_amount"></p><div class="__message"><p id="notiGift_message"></p></div>
      <button id="notiGift_btn"></button></div></div>`;
});

test("a dialog in the page shows formatting, and nothing that acts", () => {
  const [cancelled, agreed] = [vi.fn(), vi.fn()];
  const msg = '<b fn-click="loadHome">Phí</b> 5.000 đ<img src=x onerror="alert(1)">';
  confirmPopUp(msg, { label1: "Không", btnCount: "2", titleClass: "title-warning" }, cancelled, agreed);
  expect(document.querySelector(".main")?.innerHTML).toMatch(/^<b>Phí<\/b> 5.000&nbsp;đ<img[^>]*src="x">$/);
  expect(document.querySelector(".main [onerror], .main [fn-click]")).toBeNull();
  expect([el("btnCancel").textContent, el("popup_btn1").textContent]).toEqual(["Không", "Đóng"]);
  expect(document.activeElement).toBe(el("btnOk"));
  el("btnOk").click();
  expect([agreed.mock.calls.length, cancelled.mock.calls.length]).toEqual([1, 0]);
  expect(document.querySelector<HTMLElement>(".bg-popup-new")?.hidden).toBe(true);

  confirmPopUp("x", { label1: "Không", btnCount: 1 });
  expect(document.querySelector<HTMLElement>(".btn-ok")?.hidden).toBe(true);
  expect(el("btnCancel").textContent).not.toBe("Không");
});

test("a gift shows what its sender wrote as text, and only colours as colours", () => {
  popUpGift.show({ senderName: "<b>Hà</b>", amount: 50000, color: "FF0000", bgHeader: "red;}", icon: "javascript:x" });
  expect(el("notiGift_nameSender").textContent).toBe("<b>Hà</b>");
  expect(el("notiGift_amount").textContent).toBe("50,000\u00a0đ");
  expect(el("notiGift_btn").style.backgroundColor).toBe("rgb(255, 0, 0)");
  expect(document.querySelector<HTMLElement>(".__title")?.style.backgroundColor).toBe("");
  expect(el("notiGift_icon").getAttribute("src")).toBe("");
  expect(document.querySelector<HTMLElement>(".__message")?.hidden).toBe(true);
  expect(el("notiGift_btn").style.color).toBe("");
  popUpGift.show({ color: "#ff000000", message: '<a href="https://x.example">5,000,000 đ</a>' });
  expect(el("notiGift_btn").style.backgroundColor).toBe("");
  expect(el("notiGift_message").childElementCount).toBe(0);
  popUpGift.show({ color: "#ffee00" });
  expect(el("notiGift_btn").style.color).toBe("var(--ink)");
});

test("a tap on the gift's button opens it; one beside the button only closes the card", () => {
  const opened = vi.fn();
  const card = document.querySelector<HTMLElement>(".bg-noti-gift");
  const gift = { message: "Chúc mừng", bgHeader: 'https://moravo.example/a"b.png' };
  popUpGift.show(gift, { handler: opened });
  expect(el("notiGift_message").textContent).toBe("Chúc mừng");
  expect(document.querySelector<HTMLElement>(".__title")?.style.backgroundImage).toBe('url("https://moravo.example/a%22b.png")');
  el("notiGift_amount").click();
  expect([card?.hidden, opened.mock.calls.length]).toEqual([true, 0]);
  popUpGift.show(gift, { handler: opened });
  el("notiGift_btn").click();
  expect([card?.hidden, opened.mock.calls.length]).toEqual([true, 1]);
});

import { beforeEach, expect, test, vi } from "vitest";
import { giftCard } from "./giftCard.ts";

const el = (id: string) => document.getElementById(id) as HTMLElement;

beforeEach(() => {
  document.body.innerHTML = `<div class="bg-noti-gift hidden"><div id="notiGift_noti">
      <div class="__title"><img id="notiGift_avatar"><b id="notiGift_nameSender"></b><b id="notiGift_phoneSender"></b></div>
      <img id="notiGift_icon"><p id="notiGift_amount"></p><div class="__message"><p id="notiGift_message"></p></div>
      <button id="notiGift_btn"></button></div></div>`;
});

test("the gift card shows the sender's words as plain text, and ignores texts that aren't colours", () => {
  giftCard.show({ senderName: "<b>Hà</b>", amount: 50000, color: "FF0000", bgHeader: "red;}", icon: "javascript:x" });
  expect(el("notiGift_nameSender").textContent).toBe("<b>Hà</b>");
  expect(el("notiGift_amount").textContent).toBe("50,000\u00a0đ");
  expect(el("notiGift_btn").style.backgroundColor).toBe("rgb(255, 0, 0)");
  expect(document.querySelector<HTMLElement>(".__title")?.style.backgroundColor).toBe("");
  expect(el("notiGift_icon").hidden).toBe(true);
  expect(document.querySelector<HTMLElement>(".__message")?.hidden).toBe(true);
  expect(el("notiGift_btn").style.color).toBe("");
  giftCard.show({ color: "#ff000000", message: '<a href="https://x.example">5,000,000 đ</a>' });
  expect(el("notiGift_btn").style.backgroundColor).toBe("");
  expect(el("notiGift_message").childElementCount).toBe(0);
  giftCard.show({ color: "#ffee00" });
  expect(el("notiGift_btn").style.color).toBe("var(--ink)");
});

test("the gift card shows the sender's picture, or the default one if the address isn't allowed", () => {
  const shownFor = (avatar?: string) => {
    giftCard.show({ avatar });
    return el("notiGift_avatar").getAttribute("src");
  };
  for (const other of [undefined, "http://a.example/ha.png", "javascript:x"]) {
    expect(shownFor("https://a.example/ha.png")).toBe("https://a.example/ha.png");
    expect(shownFor(other)).toBe("ic/ic_png/ic_avater.png");
  }
});

test("a tap on the card's button opens the gift, and a tap beside it only closes the card", () => {
  const opened = vi.fn();
  const card = document.querySelector<HTMLElement>(".bg-noti-gift");
  const gift = { message: "Chúc mừng", bgHeader: "https://moravo.example/a.png" };
  giftCard.show(gift, { handler: opened });
  expect(el("notiGift_message").textContent).toBe("Chúc mừng");
  expect(document.querySelector<HTMLElement>(".__title")?.style.backgroundImage).toBe('url("https://moravo.example/a.png")');
  el("notiGift_amount").click();
  expect([card?.hidden, opened.mock.calls.length]).toEqual([true, 0]);
  giftCard.show(gift, { handler: opened });
  el("notiGift_btn").click();
  expect([card?.hidden, opened.mock.calls.length]).toEqual([true, 1]);
});

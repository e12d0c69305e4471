import { beforeEach, expect, test, vi } from "vitest";
import { openFormattedDialog } from "./formattedDialog.ts";

const el = (id: string) => document.getElementById(id) as HTMLElement;

beforeEach(() => {
  document.body.innerHTML = `
    <div class="bg-popup-new hidden"><div class="title"><p>Thông báo</p></div><div class="main"></div>
      <p class="btn-cancel"><button id="btnCancel"></button></p><p class="btn-ok"><button id="btnOk"></button></p></div>
    <button id="popup_btn1">Đóng</button>`;
});

test("a dialog in the page shows formatting, but runs no code", () => {
  const [cancelled, agreed] = [vi.fn(), vi.fn()];
  const msg = '<b fn-click="loadHome">Phí</b> 5.000 đ<img src=x onerror="alert(1)">';
  openFormattedDialog(msg, { label1: "Không", btnCount: "2", titleClass: "title-warning" }, cancelled, agreed);
  expect(document.querySelector(".main")?.innerHTML).toMatch(/^<b>Phí<\/b> 5.000&nbsp;đ<img[^>]*src="x">$/);
  expect(document.querySelector(".main [onerror], .main [fn-click]")).toBeNull();
  expect([el("btnCancel").textContent, el("popup_btn1").textContent]).toEqual(["Không", "Đóng"]);
  expect(document.activeElement).toBe(el("btnOk"));
  el("btnOk").click();
  expect([agreed.mock.calls.length, cancelled.mock.calls.length]).toEqual([1, 0]);
  expect(document.querySelector<HTMLElement>(".bg-popup-new")?.hidden).toBe(true);

  openFormattedDialog("x", { label1: "Không", btnCount: 1 });
  expect(document.querySelector<HTMLElement>(".btn-ok")?.hidden).toBe(true);
  expect(el("btnCancel").textContent).not.toBe("Không");
});

import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { safe } from "../../core/markup.ts";
import { startTapGuard } from "../place/tapGuard.ts";
import { makeSlidingRow, removeRow } from "./slidingRows.ts";

test("a row shows its buttons at a tap, a swipe or by keyboard, and closes the other rows", async () => {
  const styles = await (await fetch("/app/css2/styles.css")).text();
  document.body.innerHTML = `<style>${styles}</style><ul class="list" style="width: 300px"></ul>`;
  const list = document.querySelector("ul");
  const onTap = vi.fn();
  const buttons = [{ label: "Xóa", danger: true, onTap }];
  const [first, second] = ["Điện", "Nước"].map((spoken) => makeSlidingRow({ spoken, content: safe`<b>${spoken}</b>`, buttons }));
  if (!first || !second || !list) throw new Error("There are no rows");
  list.append(first, second);
  const tap = (row: Element) => userEvent.click(row.querySelector("div") as Element, { position: { x: 200, y: 20 } });
  const open = () => [first, second].map((row) => row.scrollLeft > 0);

  await tap(first);
  await expect.poll(open).toEqual([true, false]);
  // Only a focus by keyboard shows a ring
  expect(document.activeElement?.matches("button:not(:focus-visible)")).toBe(true);
  await tap(first);
  await expect.poll(open).toEqual([false, false]);
  const swipe = (type: string, clientX: number) =>
    second.dispatchEvent(new PointerEvent(type, { clientX, bubbles: true, pointerType: "mouse" }));
  swipe("mousedown", 200);
  swipe("mouseup", 100);
  await expect.poll(open).toEqual([false, true]);

  await userEvent.tab();
  await expect.poll(open).toEqual([true, false]);
  expect(document.activeElement?.ariaLabel).toBe("Xóa Điện");
  await userEvent.keyboard("{Enter}");
  expect(onTap).toHaveBeenCalledExactlyOnceWith(first);
  await removeRow(first);
  expect([...list.children]).toEqual([second]);
});

test("a quick second tap on a row doesn't press the button that has moved under the finger", () => {
  startTapGuard();
  vi.useFakeTimers({ toFake: ["Date"], now: Date.now() + 1000 });
  const onTap = vi.fn();
  const row = makeSlidingRow({ spoken: "Điện", content: safe`<b>Điện</b>`, buttons: [{ label: "Xóa", danger: true, onTap }] });
  row.style.scrollBehavior = "auto";
  document.querySelector("ul")?.replaceChildren(row);
  const { x = 0, y = 0 } = row.querySelector(".icon-edit")?.getBoundingClientRect() ?? {};
  const tap = () => {
    const click = new MouseEvent("click", { clientX: x + 5, clientY: y + 5, detail: 1, bubbles: true, cancelable: true });
    document.elementFromPoint(x + 5, y + 5)?.dispatchEvent(click);
  };
  tap();
  expect(document.elementFromPoint(x + 5, y + 5)?.textContent).toBe("Xóa");
  tap();
  // On a slow phone the row moves for longer
  vi.setSystemTime(Date.now() + 1000);
  row.dispatchEvent(new Event("scroll"));
  tap();
  expect(onTap).not.toHaveBeenCalled();
  vi.setSystemTime(Date.now() + 1000);
  tap();
  expect(onTap).toHaveBeenCalledOnce();
  vi.useRealTimers();
});

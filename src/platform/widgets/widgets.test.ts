import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { makeCarousel } from "./carousel.ts";
import { switchBox } from "./switchBox.ts";
import { tickBox } from "./tickBox.ts";

const page = (html: string) => {
  document.body.innerHTML = html;
  return [...document.querySelectorAll("input")];
};

test("the marks of boxes follow the user, the code and the other radio buttons of the group", async () => {
  const [a, b] = page("<p><input type=radio name=r id=a></p><p><input type=radio name=r id=b></p>") as [
    HTMLInputElement,
    HTMLInputElement,
  ];
  const marked = (name: string) => [...document.querySelectorAll(`.${name} > input`)].map((box) => box.id);
  for (const box of [a, b]) tickBox(box);
  let changes = 0;
  a.addEventListener("change", () => changes++);

  tickBox(b).show(true);
  expect(marked("checked")).toEqual(["b"]);
  await userEvent.click(a);
  expect(marked("checked")).toEqual(["a"]);
  expect(changes).toBe(1);
  tickBox(a).enable(false);
  expect(marked("disabled")).toEqual(["a"]);
});

test("a switch raises change when code turns it, but not when it stays or is told to be silent", () => {
  const [box] = page("<p><input type=checkbox></p>") as [HTMLInputElement];
  let changes = 0;
  box.addEventListener("change", () => changes++);
  const it = switchBox(box);
  it.set(true);
  it.set(true);
  it.set(false, true);
  expect([it.get(), changes]).toEqual([false, 1]);
});

test("a carousel moves by its bullets and tells which slide is in the centre", async () => {
  page(`<style>.carousel-slides { display: flex; overflow-x: auto; width: 300px } .carousel-slides > * { flex: 0 0 100% }</style>
    <div id=box><p>1</p><p>2</p><p>3</p></div>`);
  const seen: number[] = [];
  const box = document.querySelector("#box") as HTMLElement;
  const carousel = makeCarousel(box, { bullets: true, onChange: (index) => seen.push(index) });
  await userEvent.click(box.querySelector("[aria-label='3 / 3']") as Element);
  expect(carousel.index()).toBe(2);
  await expect.poll(() => box.querySelector(".centred")?.textContent).toBe("3");
  carousel.step(1);
  expect(carousel.index()).toBe(2);
  carousel.go(0);
  await expect.poll(() => seen).toEqual([2, 0]);
});

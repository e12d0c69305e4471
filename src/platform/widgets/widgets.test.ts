import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { makeCarousel } from "./carousel.ts";

test("a carousel moves by its buttons and reports the slide in the centre", async () => {
  document.body.innerHTML = `<style>.carousel-slides { display: flex; overflow-x: auto; width: 300px } .carousel-slides > * { flex: 0 0 100% }</style>
    <div id=box><p>1</p><p>2</p><p>3</p></div>`;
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

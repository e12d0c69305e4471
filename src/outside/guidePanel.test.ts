import { expect, test } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { showService } from "../core/service.ts";
import type { Guide } from "../guide/guide.ts";
import { openManualHybrid } from "./guidePanel.ts";

test("the guide shows texts and pictures, lets nothing run, and closes again", async () => {
  document.body.innerHTML = `<div class=bg-manual hidden><div class=user-manual>
    <h2 class=title></h2><button id=userGuide_close></button><div class=content-wapper></div></div></div>`;
  const overlay = document.querySelector<HTMLElement>(".bg-manual");
  const native = fakeNative();
  const open = (userGuides: Guide | Guide[] | "") => {
    openManualHybrid();
    native.answer("invoke", { resultCode: "00", userGuides });
  };
  showService({ categoryCode: "D_ELECTRIC" });
  open("");
  expect([overlay?.hidden, native.asked("show")?.[1]]).toEqual([true, "Không tìm thấy thông tin hướng dẫn."]);

  const picture = "https://moravo.example/1.png";
  open([
    { type: "TX", name: "Điện & nước", value: "<b onclick=x>Bước 1</b><script>x</script>" },
    { type: "IM", value: picture },
    { type: "IM", value: '"onerror="x' },
  ]);
  expect(document.querySelector(".title")?.textContent).toBe("Điện & nước");
  const slides = [...document.querySelectorAll(".carousel-slides > *")].map((slide) => slide.innerHTML);
  expect(slides).toEqual(["<b>Bước 1</b>", `<img src="${picture}" alt="">`]);
  expect(overlay?.hidden).toBe(false);

  document.querySelector<HTMLElement>("#userGuide_close")?.click();
  await expect.poll(() => overlay?.hidden).toBe(true);
});

import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("the help icon opens the guide to its service, and the back key leads back", async () => {
  const { phone, bank, tap, see, back, closeDialog } = await usePhone({ signedIn: true });
  const page = () => phone.web.contentDocument?.querySelector("#userGuidePage");
  await tap("Xác thực giao dịch");
  await tap("Xem hướng dẫn");
  await see("Chọn cách nhận mã OTP");
  expect([page()?.querySelectorAll("h1")[0]?.textContent, page()?.querySelector(".carousel-slides")]).toEqual([
    "Xác thực giao dịch",
    null,
  ]);
  await back();
  await see("Qua QVB OTP");
  await back();
  await tap("Hướng dẫn");
  await expect.poll(() => page()?.querySelectorAll(".carousel-slides img").length).toBe(3);
  expect(page()?.textContent).not.toContain("Chọn cách nhận");
  await back();

  const { ask } = bank;
  let userGuides: "" | object[] = "";
  bank.ask = async (fn, ...more) => ({
    ...((await ask(fn, ...more)) as object),
    ...(fn === "getUserGuide" && { userGuides }),
  });
  await tap("Hướng dẫn");
  await closeDialog("Không tìm thấy thông tin hướng dẫn");
  expect(phone.front).toBe("native");

  // The type of the first page decides which pages are shown
  for (const [types, pictures] of [
    ["IM TX IM", 2],
    ["PDF IM IM", 1],
  ] as const) {
    userGuides = types.split(" ").map((type) => ({ type, value: "ic/guide.svg" }));
    await tap("Hướng dẫn");
    await expect.poll(() => page()?.querySelectorAll("img").length).toBe(pictures);
    expect(page()?.querySelector(".text")).toBeNull();
    await back();
  }
});

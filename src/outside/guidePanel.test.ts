/*
 * Opens a service's guide from its page, first with no guide to show and then with hostile
 * content, while the bank's answers are simulated.
 */
import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("the guide to a service opens over its page, runs no scripts, and closes again", async () => {
  const { phone, bank, callPage, tap, see, notSee, closeDialog } = await usePhone({ signedIn: true });
  let userGuides: unknown = "";
  const { ask } = bank;
  // Only the guide request is replaced. `userGuides` is read at each request, so changing it later
  // changes the next answer.
  bank.ask = async (fn, ...more) => (fn === "getUserGuide" ? { resultCode: "00", userGuides } : ask(fn, ...more));
  await tap("Xác thực giao dịch");
  // The panel closes with its page, so the page must be shown first
  await see("Số điện thoại");
  callPage("UIHeader.openManualHybrid");
  await closeDialog("Không tìm thấy thông tin hướng dẫn");

  const picture = "ic/ic_png/ic_success.svg";
  userGuides = [
    { type: "TX", name: "Điện & nước", value: "<b onclick=x>Bước 1</b><script>x</script>" },
    { type: "IM", value: picture },
    { type: "IM", value: '"onerror="x' },
  ];
  callPage("UIHeader.openManualHybrid");
  await see("Điện & nước");
  const slides = phone.web.contentDocument?.querySelectorAll(".user-manual .carousel-slides > *") ?? [];
  // Three entries give two slides: the handler and the script are stripped, and the picture whose
  // path contains a quote is left out.
  expect(Array.from(slides, (slide) => slide.innerHTML)).toEqual(["<b>Bước 1</b>", `<img src="${picture}" alt="">`]);
  await tap("Đóng");
  await notSee("Điện & nước");
});

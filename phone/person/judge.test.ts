import { expect, test } from "vitest";
import { type Person, usePhone } from "../person.ts";

/** Calls native as the app does, after so many milliseconds. */
const asApp =
  ({ phone: { web } }: Person) =>
  (question: string, args: unknown[] = [], ms = 0) => {
    const [plugin, action] = question.split(".");
    const ask = () => web.contentWindow?.NativeDoor?.postMessage(JSON.stringify({ id: 0, plugin, action, args }));
    if (ms) web.contentWindow?.setTimeout(ask, ms);
    else ask();
  };

const LIST = [{ title: "Nhà cung cấp", data: [{ title: "Hoa Sen" }] }];
const notice = (words: string) => ["Thông báo", words, ["Đóng"]];

test("a loading indicator that nothing will hide is reported, and so is one over a dialog", async () => {
  const person = await usePhone();
  const { skip, noticed } = person;
  const ask = asApp(person);
  ask("LoadingPlugin.show");
  ask("LoadingPlugin.hide", [], 60_000);
  await skip(59_000);
  // Both are over too soon to be seen
  ask("SimpleDialogPlugin.show", notice("Đã xong"), 990);
  await skip(5000);
  expect(noticed()).toEqual([]);

  ask("LoadingPlugin.show");
  await skip(3000);
  await skip(3000);
  expect(noticed()).toEqual([
    "at the start the loading indicator is on, and nothing is out that could take it away",
    'at the start the loading indicator lies on a dialog that asks for a tap: "Thông báo Đã xong Đóng"',
  ]);
  ask("LoadingPlugin.hide");
});

test("a payment without a loading indicator is reported", async () => {
  const person = await usePhone();
  const answer = person.hold("doPaymentBill");
  const envelope = { clientHeader: { function: "doPaymentBill" }, body: { header: {}, otp: null } };
  asApp(person)("AdapterPlugin.invoke", ["", "", envelope, 0]);
  await person.skip(3000);
  expect(person.noticed()).toEqual(["at the start money may be moving, and no loading indicator says so"]);
  answer();
});

test("every dialog without a text is reported", async () => {
  const person = await usePhone();
  const { skip, noticed, tap } = person;
  for (const words of ["", "Đã xong", "<br>"]) {
    asApp(person)("SimpleDialogPlugin.show", notice(words));
    await skip(1000);
    await tap("Đóng");
  }
  expect(noticed()).toEqual([
    'at the start a dialog has no words: "Thông báo Đóng"',
    'after the tap on "Đóng" a dialog has no words: "Thông báo Đóng"',
  ]);
});

test("a list is reported if it lies over another page, appears again with its own, or opens after the customer has gone back", async () => {
  const person = await usePhone();
  const { phone, native, tap, back, skip, noticed } = person;
  const ask = asApp(person);
  const stray = (words: string) => expect.stringContaining(`a layer lies over a page that it doesn't belong to: "${words}`);
  const open = async (page: string) => {
    native("openStaticPage", page);
    await skip(3000);
  };
  await open("TERM");
  const list = document.createElement("ul");
  list.role = "listbox";
  list.textContent = "Kỳ hạn";
  phone.web.contentDocument?.querySelector(".ui-page-active")?.append(list);
  await skip(1000);
  ask("AppPlugin.showList", LIST);
  await skip(1000);
  expect(noticed()).toEqual([]);

  // This notice may stay on any page
  ask("SimpleDialogPlugin.show", notice("Đã xong"));
  await open("CONTACT");
  expect(noticed()).toEqual([stray("Nhà cung cấp")]);
  await tap("Đóng");
  await back();
  await skip(1000);
  await open("TERM");
  expect(noticed()).toEqual([stray("Kỳ hạn")]);
  list.remove();

  ask("AppPlugin.showList", LIST, 3000);
  await back();
  await skip(5000);
  expect(noticed()).toEqual([stray("Nhà cung cấp")]);
});

test("the bank refuses to cancel a payment that it has carried out, and the request is reported", async () => {
  const { phone, bank, native, tap, see, confirmWithCode, asked, skip, noticed } = await usePhone({ signedIn: true });
  native("Merchant.openDetail", "HOASEN");
  await tap("Trả bằng ví: HS-2042");
  await tap("Thanh toán");
  await confirmWithCode();
  await see("Thanh toán thành công");
  const [paid] = asked("confirmEPayment");
  const answer = await bank.ask("cancelEPayment", { body: paid }, phone.customer);
  expect(answer).toMatchObject({ resultCode: "EP-410" });
  await skip(1000);
  expect(noticed()).toEqual([expect.stringContaining("asked to call off a payment that it has carried out")]);
});

import { expect, test } from "vitest";
import { type Person, usePhone } from "../person.ts";

/** Returns a function that calls native as the app does, after so many milliseconds. */
const makeNativeCaller =
  ({ phone: { web } }: Person) =>
  (call: string, args: unknown[] = [], ms = 0) => {
    const [plugin, action] = call.split(".");
    const send = () => web.contentWindow?.NativeDoor?.postMessage(JSON.stringify({ id: 0, plugin, action, args }));
    if (ms) web.contentWindow?.setTimeout(send, ms);
    else send();
  };

const LIST = [{ title: "Nhà cung cấp", data: [{ title: "Hoa Sen" }] }];
const notice = (words: string) => ["Thông báo", words, ["Đóng"]];

test("a loading indicator that nothing will hide is reported, and so is one over a dialog", async () => {
  const person = await usePhone();
  const { skipTime, takeFaults } = person;
  const callNative = makeNativeCaller(person);
  callNative("LoadingPlugin.show");
  callNative("LoadingPlugin.hide", [], 60_000);
  await skipTime(59_000);
  // The indicator ends too soon after the dialog has opened for a customer to notice both
  callNative("SimpleDialogPlugin.show", notice("Đã xong"), 990);
  await skipTime(5000);
  expect(takeFaults()).toEqual([]);

  callNative("LoadingPlugin.show");
  await skipTime(3000);
  await skipTime(3000);
  expect(takeFaults()).toEqual([
    "at the start: the loading indicator is on, but nothing is pending that could hide it",
    'at the start: the loading indicator covers a dialog: "Thông báo Đã xong Đóng"',
  ]);
  callNative("LoadingPlugin.hide");
});

test("a payment without a loading indicator is reported", async () => {
  const person = await usePhone();
  const answer = person.holdAnswer("doPaymentBill");
  const envelope = { clientHeader: { function: "doPaymentBill" }, body: { header: {}, otp: null } };
  makeNativeCaller(person)("AdapterPlugin.invoke", ["", "", envelope, 0]);
  await person.skipTime(3000);
  expect(person.takeFaults()).toEqual(["at the start: money may be moving, but no loading indicator is on"]);
  answer();
});

test("every dialog without a text is reported", async () => {
  const person = await usePhone();
  const { skipTime, takeFaults, tap } = person;
  for (const words of ["", "Đã xong", "<br>"]) {
    makeNativeCaller(person)("SimpleDialogPlugin.show", notice(words));
    await skipTime(1000);
    await tap("Đóng");
  }
  expect(takeFaults()).toEqual([
    'at the start: a dialog has no text: "Thông báo Đóng"',
    'after the tap on "Đóng": a dialog has no text: "Thông báo Đóng"',
  ]);
});

test("a list is reported if it lies over another page, appears again with its own, or opens after the customer has gone back", async () => {
  const person = await usePhone();
  const { phone, callPage, tap, back, skipTime, takeFaults } = person;
  const callNative = makeNativeCaller(person);
  const stray = (words: string) =>
    expect.stringContaining(`a list or dialog lies over a page that it doesn't belong to: "${words}`);
  const open = async (page: string) => {
    callPage("openStaticPage", page);
    await skipTime(3000);
  };
  await open("TERM");
  const list = document.createElement("ul");
  list.role = "listbox";
  list.textContent = "Kỳ hạn";
  phone.web.contentDocument?.querySelector(".ui-page-active")?.append(list);
  await skipTime(1000);
  callNative("AppPlugin.showList", LIST);
  await skipTime(1000);
  expect(takeFaults()).toEqual([]);

  // This notice may stay on any page
  callNative("SimpleDialogPlugin.show", notice("Đã xong"));
  await open("CONTACT");
  expect(takeFaults()).toEqual([stray("Nhà cung cấp")]);
  await tap("Đóng");
  await back();
  await skipTime(1000);
  await open("TERM");
  expect(takeFaults()).toEqual([stray("Kỳ hạn")]);
  list.remove();

  callNative("AppPlugin.showList", LIST, 3000);
  await back();
  await skipTime(5000);
  expect(takeFaults()).toEqual([stray("Nhà cung cấp")]);
});

test("the bank refuses to cancel a payment that it has carried out, and the request is reported", async () => {
  const { phone, bank, callPage, tap, see, confirmWithCode, requestsTo, skipTime, takeFaults } = await usePhone({
    signedIn: true,
  });
  callPage("Merchant.openDetail", "HOASEN");
  await tap("Trả bằng ví: HS-2042");
  await tap("Thanh toán");
  await confirmWithCode();
  await see("Thanh toán thành công");
  const [paid] = requestsTo("confirmEPayment");
  const answer = await bank.ask("cancelEPayment", { body: paid }, phone.customer);
  expect(answer).toMatchObject({ resultCode: "EP-410" });
  await skipTime(1000);
  expect(takeFaults()).toEqual([expect.stringContaining("asked to cancel a payment that it has carried out")]);
});

import { expect, test } from "vitest";
import type { Trouble } from "../../phone/bank/troubles.ts";
import { findVisibleParts, readText } from "../../phone/person/find.ts";
import { holdAnswer } from "../../phone/person/holdAnswer.ts";
import { type Person, usePhone } from "../../phone/person.ts";
import { signIn } from "../../phone/shell/home/login.ts";
import { sendPush } from "../../phone/shell/home/push.ts";

const CODE = "PD0100765438";

/** Pays a bill until the bank has received the commit, and holds its answer back. Returns a function that lets the answer come. */
async function payWithoutAnswer({ bank, tap, type, requestsTo, confirmWithCode }: Person): Promise<() => void> {
  const answer = holdAnswer(bank, "doPaymentBill");
  await tap("Điện");
  await tap("Chọn nhà cung cấp");
  await tap("Điện lực Sông Hồng");
  await type("#payElectricQueryPage_paymentCode", CODE);
  await tap("Tra cứu");
  await tap("Tiếp tục");
  await tap("Thanh toán");
  await confirmWithCode();
  await expect.poll(() => requestsTo("doPaymentBill")).toHaveLength(1);
  return answer;
}

async function signOut({ callPage, tap }: Person): Promise<void> {
  callPage("loginOrLogout");
  await tap("Đồng ý");
}

function signInAs({ phone, bank }: Person, place: number): void {
  const customer = bank.customers[place];
  if (customer) signIn(phone, customer.userName, customer.password);
}

/** How a session ends while a payment has no answer, and what has become of the payment. */
const ENDS: Record<string, { trouble?: Trouble; end(person: Person, answer: () => void): Promise<unknown> }> = {
  "a push waits for the end of the payment": {
    async end(person) {
      sendPush(person.phone, "greeting");
      await person.skipTime(1000);
      await signOut(person);
    },
  },
  "native is slow to close the OTP screen": {
    async end({ phone, callPage, see, tap }, answer) {
      callPage("loginOrLogout");
      await see("đăng xuất");
      phone.answerNext("none", "OTPPlugin.close");
      answer();
      await tap("Đồng ý");
    },
  },
  "the receipt has just come": {
    async end(person, answer) {
      person.phone.answerNext("late", "AppPlugin.logout");
      await signOut(person);
      await person.skipTime(7800);
      answer();
    },
  },
  "the bank refuses after the sign-out": { trouble: "failure", end: (person, answer) => signOut(person).then(answer) },
};

test.each(Object.entries(ENDS))(
  "a customer who signs out before they know the outcome of a payment reads of it at their next sign-in, and no other does: %s",
  async (_, { trouble, end }) => {
    const person = await usePhone({ signedIn: true });
    const { phone, bank, skipTime, closeDialog } = person;
    if (trouble) bank.answerNext(trouble, "doPaymentBill");
    await end(person, await payWithoutAnswer(person));
    await expect.poll(() => phone.customer).toBeUndefined();
    signInAs(person, 1);
    await skipTime(5000);
    expect([phone.front, phone.loading]).toEqual(["native", false]);
    expect(findVisibleParts(phone).map(readText).join()).not.toMatch(`${CODE}|đang được xử lý`);
    // The push
    for (const { close } of [...phone.layers]) close();
    signInAs(person, 0);
    await closeDialog(/^Thông báo \d\d:\d\d \d\d\/\d\d\/\d{4}: Giao dịch đang được xử lý/);
  },
);

/** What becomes of a receipt before the page is reloaded, and whether its customer has read it. */
const RECEIPTS: Record<string, { isRead: boolean; comes(person: Person, answer: () => void): Promise<void> }> = {
  "it comes while the app is in the background": {
    isRead: false,
    async comes({ phone, skipTime }, answer) {
      Object.defineProperty(phone.web.contentDocument, "hidden", { value: true });
      answer();
      await skipTime(60_000);
    },
  },
  "it comes below a question that stays": {
    isRead: false,
    async comes({ callPage, see, skipTime }, answer) {
      callPage("loginOrLogout");
      await see("đăng xuất");
      answer();
      await skipTime(60_000);
    },
  },
  "a question comes over it, and is left by the back key": {
    isRead: true,
    async comes({ callPage, see, back, skipTime }, answer) {
      answer();
      await see("Thanh toán thành công");
      callPage("loginOrLogout");
      await see("đăng xuất");
      await back();
      await see("Thanh toán thành công");
      await skipTime(3000);
    },
  },
};

test.each(Object.entries(RECEIPTS))("a receipt counts as read only if it was in sight: %s", async (_, { isRead, comes }) => {
  const person = await usePhone({ platform: "Android", signedIn: true });
  const { phone, reload, skipTime } = person;
  await comes(person, await payWithoutAnswer(person));
  for (const { close } of [...phone.layers]) close();
  await reload();
  signInAs(person, 0);
  await skipTime(3000);
  expect(findVisibleParts(phone).map(readText).join().includes("đang được xử lý")).toBe(!isRead);
});

test("a success that a dialog shows counts as read after a second, too", async () => {
  const person = await usePhone({ signedIn: true });
  const { phone, tap, see, skipTime, reload } = person;
  sendPush(phone, "gift");
  await tap("Xem chi tiết");
  await tap("Cảm ơn");
  await see("Bạn đã gửi lời cám ơn");
  await skipTime(3000);
  await reload();
  signInAs(person, 0);
  await skipTime(3000);
  expect(findVisibleParts(phone).map(readText).join()).not.toContain("đang được xử lý");
});

test("the newest notice on a payment is the last one that its customer reads", async () => {
  const person = await usePhone({ signedIn: true });
  const { phone, see, skipTime, closeDialog } = person;
  const answer = await payWithoutAnswer(person);
  await signOut(person);
  await see("Đăng nhập để xem số dư");
  signInAs(person, 0);
  await see("đang được xử lý");
  answer();
  await skipTime(1000);
  await closeDialog("đang được xử lý");
  await closeDialog(`Giao dịch trước đó của Quý khách đã thành công: Điện lực Sông Hồng ${CODE}`);
  expect(phone.layers).toEqual([]);
});

test("a customer who agrees to sign out is signed out, even if their receipt has opened below the question", async () => {
  const person = await usePhone({ signedIn: true });
  const answer = await payWithoutAnswer(person);
  person.callPage("loginOrLogout");
  await person.see("đăng xuất");
  answer();
  await person.skipTime(3000);
  await person.tap("Đồng ý");
  await expect.poll(() => person.phone.customer).toBeUndefined();
});

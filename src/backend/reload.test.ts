import { expect, test } from "vitest";
import { type Person, usePhone } from "../../phone/person.ts";
import { signIn } from "../../phone/shell/home/login.ts";

async function toConfirmation({ phone, tap, type }: Person, code: string): Promise<void> {
  await tap(phone.say("Điện", "Electricity"));
  await tap(phone.say("Chọn nhà cung cấp", "Choose a provider"));
  await tap("Điện lực Sông Hồng");
  await type("#payElectricQueryPage_paymentCode", code);
  await tap(phone.say("Tra cứu", "Look up"));
  await tap(phone.say("Tiếp tục", "Continue"));
}

test.each(["initTransactionPayment", "doPaymentBill"] as const)(
  "the bank's answer to a payment from before a reload isn't taken for an answer to the next payment: %s",
  async (step) => {
    const person = await usePhone({ signedIn: true });
    const { phone, bank, tap, see, hold, refused, reload, skip, asked, confirmWithCode } = person;
    const [customer] = bank.customers;
    const isCommit = step === "doPaymentBill";
    /** Pays until the bank has received the step before the one to test. */
    const payAsFarAs = async (code: string) => {
      const answer = hold(step);
      const before = asked(step).length;
      await toConfirmation(person, code);
      await tap("Thanh toán");
      if (isCommit) await confirmWithCode();
      await expect.poll(() => asked(step).length).toBeGreaterThan(before);
      return answer;
    };
    const answerFirst = await payAsFarAs("PD0100765438");
    await reload();
    if (customer) signIn(phone, customer.userName, customer.password);
    if (isCommit) await refused("đang được xử lý");
    const answerSecond = await payAsFarAs("PD0100765434");
    answerFirst();
    await skip(3000);
    expect([phone.loading, phone.layers.length]).toEqual([true, isCommit ? 1 : 0]);
    answerSecond();
    if (!isCommit) await confirmWithCode();
    await see("Thanh toán thành công");
    await see("PD0100765434");
  },
);

test.each([
  ["Android", "vi", "đang được xử lý"],
  ["iOS", "en", "is being processed"],
] as const)(
  "if the page reloads while a payment has no answer, its customer reads of it at their next sign-in, and no other customer does: %s",
  async (platform, language, told) => {
    const person = await usePhone({ platform, language, signedIn: true });
    const { phone, bank, see, hold, tap, reload, skip } = person;
    const [customer, other] = bank.customers;
    const signInAs = (one = customer) => one && signIn(phone, one.userName, one.password);
    const answer = hold("doPaymentBill");
    await toConfirmation(person, "PD0100765438");
    await tap(phone.say("Thanh toán", "Pay"));
    await person.confirmWithCode();
    await expect.poll(() => bank.done).toContain("doPaymentBill");
    await reload();
    expect([phone.front, phone.loading, phone.layers]).toEqual(["native", false, []]);
    answer();
    signInAs(other);
    await skip(2000);
    expect(phone.layers).toEqual([]);

    // Native changes the language and signs in at once
    phone.screen.addEventListener("started", () => phone.later(0, signInAs), { once: true });
    await reload();
    await see(told);
    await tap(phone.say("Đóng", "Close"));
    await reload();
    signInAs();
    await skip(2000);
    expect(phone.layers).toEqual([]);
  },
);

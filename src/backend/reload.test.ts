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
  "after a reload, the bank's answer to an earlier payment isn't taken for the answer to the next: %s",
  async (step) => {
    const person = await usePhone({ signedIn: true });
    const { phone, bank, tap, see, holdAnswer, closeDialog, reload, skipTime, requestsTo, confirmWithCode } = person;
    const [customer] = bank.customers;
    const isCommit = step === "doPaymentBill";
    /** Pays until the bank has received the request of `step`. Returns the function that lets it answer. */
    const payAsFarAs = async (code: string) => {
      const answer = holdAnswer(step);
      const before = requestsTo(step).length;
      await toConfirmation(person, code);
      await tap("Thanh toán");
      if (isCommit) await confirmWithCode();
      await expect.poll(() => requestsTo(step).length).toBeGreaterThan(before);
      return answer;
    };
    const answerFirst = await payAsFarAs("PD0100765438");
    await reload();
    if (customer) signIn(phone, customer.userName, customer.password);
    if (isCommit) await closeDialog("đang được xử lý");
    const answerSecond = await payAsFarAs("PD0100765434");
    answerFirst();
    await skipTime(3000);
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
  "if the page reloads while a payment has no answer, only its customer reads about it at the next sign-in: %s",
  async (platform, language, notice) => {
    const person = await usePhone({ platform, language, signedIn: true });
    const { phone, bank, see, holdAnswer, tap, reload, skipTime } = person;
    const [customer, other] = bank.customers;
    const signInAs = (one = customer) => one && signIn(phone, one.userName, one.password);
    const answer = holdAnswer("doPaymentBill");
    await toConfirmation(person, "PD0100765438");
    await tap(phone.say("Thanh toán", "Pay"));
    await person.confirmWithCode();
    await expect.poll(() => bank.carriedOut).toContain("doPaymentBill");
    await reload();
    expect([phone.front, phone.loading, phone.layers]).toEqual(["native", false, []]);
    answer();
    signInAs(other);
    await skipTime(2000);
    expect(phone.layers).toEqual([]);

    // Native changes the language and signs in at once
    phone.screen.addEventListener("started", () => phone.later(0, signInAs), { once: true });
    await reload();
    await see(notice);
    await tap(phone.say("Đóng", "Close"));
    await reload();
    signInAs();
    await skipTime(2000);
    expect(phone.layers).toEqual([]);
  },
);

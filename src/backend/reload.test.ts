import { expect, test } from "vitest";
import { type Person, usePhone } from "../../phone/person.ts";
import { signIn } from "../../phone/shell/home/login.ts";

async function toConfirmation({ tap, type }: Person, code: string): Promise<void> {
  await tap("Điện");
  await tap("Chọn nhà cung cấp");
  await tap("Điện lực Sông Hồng");
  await type("#payElectricQueryPage_paymentCode", code);
  await tap("Tra cứu");
  await tap("Tiếp tục");
}

test("what the bank says of a payment before the page was loaded anew isn't taken for the next one", async () => {
  const person = await usePhone({ signedIn: true });
  const { phone, bank, tap, see, hold, refused, confirmWithCode, reload } = person;
  const [customer] = bank.customers;
  const answer = hold("doPaymentBill");
  await toConfirmation(person, "PD0100765438");
  await tap("Thanh toán");
  await confirmWithCode();
  await reload();
  if (customer) signIn(phone, customer.userName, customer.password);
  await refused("đang được xử lý");
  await toConfirmation(person, "PD0100765434");
  await tap("Thanh toán");
  bank.next("failure", "doPaymentBill");
  await confirmWithCode();
  answer();
  await refused("Yêu cầu không thực hiện được");
  await see("Số dư ví");
});

test.each(["Android", "iOS"] as const)(
  "a payment that was out when the page was loaded anew is told at its customer's next sign-in, and to nobody else: %s",
  async (platform) => {
    const person = await usePhone({ platform, signedIn: true });
    const { phone, bank, see, hold, tap, refused, reload, skip, confirmWithCode } = person;
    const [customer, other] = bank.customers;
    const signInAs = (one = customer) => one && signIn(phone, one.userName, one.password);
    const answer = hold("doPaymentBill");
    await toConfirmation(person, "PD0100765438");
    await tap("Thanh toán");
    await confirmWithCode();
    await expect.poll(() => phone.loading).toBe(true);
    await reload();
    await see("Đăng nhập để xem số dư");
    expect([phone.loading, phone.layers]).toEqual([false, []]);
    answer();
    signInAs(other);
    await skip(2000);
    expect(phone.layers).toEqual([]);
    signInAs();
    await refused("đang được xử lý");
    await reload();
    signInAs();
    await skip(2000);
    expect(phone.layers).toEqual([]);
  },
);

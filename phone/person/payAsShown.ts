import { expect } from "vitest";
import type { Person } from "../person.ts";

// For tests

/** From the confirmation to the receipt. The wallet loses what was confirmed. */
export async function payAsShown({ tap, see, confirmWithCode, bank }: Person, total: string): Promise<void> {
  const before = bank.customers[0]?.balances.wallet ?? 0;
  await see(new RegExp(`Tổng số tiền( \\(đ\\))? ${total}`));
  await tap("Thanh toán");
  await confirmWithCode();
  await see("Thanh toán thành công");
  await see(`Số tiền ${total} đ`);
  expect(bank.customers[0]?.balances.wallet).toBe(before - Number(total.replaceAll(",", "")));
}

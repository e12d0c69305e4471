import { expect } from "vitest";
import type { Person } from "../person.ts";

/**
 * Pays on the confirmation page with a one-time code, and waits for the receipt. Both pages must show `total`, such as "371,600" with the
 * fee, and the wallet must have paid it.
 */
export async function payAndCheckTotal({ tap, see, confirmWithCode, bank }: Person, total: string): Promise<void> {
  const before = bank.customers[0]?.balances.wallet ?? 0;
  await see(new RegExp(`Tổng số tiền( \\(đ\\))? ${total}`));
  await tap("Thanh toán");
  await confirmWithCode();
  await see("Thanh toán thành công");
  await see(`Số tiền ${total} đ`);
  expect(bank.customers[0]?.balances.wallet).toBe(before - Number(total.replaceAll(",", "")));
}

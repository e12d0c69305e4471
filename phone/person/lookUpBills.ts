import type { Person } from "../person.ts";

/** Opens a service from native's home screen, chooses the provider and looks up the bills of the customer with this code. */
export async function lookUpBills({ tap, see, type }: Person, service: string, provider: string, code: string): Promise<void> {
  await tap(service);
  await tap("Chọn nhà cung cấp");
  await tap(provider);
  await see(provider);
  await type("[maxlength='30']", code);
  await tap("Tra cứu");
}

import type { Person } from "../person.ts";

/**
 * Taps and types in this order: the step "Tiếp tục" taps that control, and "Số tiền=500000" types 500000 into that field. Names and values
 * can't contain "=".
 */
export async function takeSteps({ tap, type }: Person, steps: readonly string[]): Promise<void> {
  for (const [name = "", value] of steps.map((step) => step.split("="))) await (value ? type(name, value) : tap(name));
}

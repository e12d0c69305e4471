import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("native hears of a fault that nothing caught, once, by its place and not by its words", async () => {
  const { phone, skip } = await usePhone();
  const page = phone.web.contentWindow as typeof window;
  const fault = new page.TypeError('"0912345678" is no number');
  page.reportError(fault);
  page.reportError(fault);
  const [reason, promise] = ["0912345678", Promise.resolve()];
  page.dispatchEvent(new page.PromiseRejectionEvent("unhandledrejection", { promise, reason }));
  await skip(100);
  // Taken away: a phone with a fault fails its test
  const told = phone.calls
    .splice(0)
    .flatMap(({ action, args }) => (action === "log" && args[0] === "error" ? [String(args[1])] : []));
  expect(told).toEqual([
    expect.stringMatching(/^TypeError\n.*faults\.test\.ts.*:\d+:\d+/),
    expect.stringMatching(/^a thrown string/),
  ]);
  expect(told.join()).not.toContain("0912345678");
});

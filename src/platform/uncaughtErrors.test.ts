import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("an uncaught error is written into native's log once, with its lines in the code but without its message", async () => {
  const { phone, skipTime } = await usePhone();
  const page = phone.web.contentWindow as typeof window;
  const error = new page.TypeError('"0912345678" is no number');
  page.reportError(error);
  page.reportError(error);
  const [reason, promise] = ["0912345678", Promise.resolve()];
  page.dispatchEvent(new page.PromiseRejectionEvent("unhandledrejection", { promise, reason }));
  await skipTime(100);
  // Removed from the calls, as a test fails if its phone has logged an error
  const told = phone.calls
    .splice(0)
    .flatMap(({ action, args }) => (action === "log" && args[0] === "error" ? [String(args[1])] : []));
  expect(told).toEqual([
    expect.stringMatching(/^TypeError\n.*uncaughtErrors\.test\.ts.*:\d+:\d+/),
    expect.stringMatching(/^a thrown string/),
  ]);
  expect(told.join()).not.toContain("0912345678");
});

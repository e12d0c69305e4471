/*
 * Checks that the hosting document is enough to build a working shell. Two maps are parsed from
 * its bullet lines: native's answers by plugin and action, and sample parameters by function name.
 * The page's door to native is then replaced by one that replies from the first map, while the
 * test drives a bill payment, a language change and a sign-out with calls from the second.
 */
import { expect, test } from "vitest";
import readme from "../HOSTING.md?raw";
import type { ToNative } from "../src/platform/messages.ts";
import { usePhone } from "./person.ts";

/**
 * The answers of a shell that the README gives, as JSON. The empty text stands for those that the customer or the bank decides.
 */
const answers = new Map(
  Array.from(readme.matchAll(/^- `(\w+)` "(\w+)": (?:`(["{].*?)`)?/gm), ([, plugin, action, value]) => [
    `${plugin}.${action}`,
    value ?? "",
  ]),
);

/** The parameters of a shell's calls in the README, by function. */
const calls = new Map(
  Array.from(readme.matchAll(/^- `([\w.]+)` .*: `(\[.*\])`$/gm), ([, name, params]) => [name, JSON.parse(params ?? "")]),
);

/** Makes native answer only as the README says. The page's report that it has started gets through, too. */
function keepToReadme(page: Window): void {
  const handlers = page.NativeDoor ? undefined : page.webkit?.messageHandlers;
  const whole = page.NativeDoor ?? handlers?.NativeDoor;
  const small = {
    postMessage(text: string) {
      const { id, plugin, action }: ToNative = JSON.parse(text);
      const value = answers.get(`${plugin}.${action}`);
      // An action listed without a value goes on to the full shell; one that isn't listed at all
      // gets `ok: false` below.
      const isForPhone = value === "" || ["wlCommonInitSuccess", "hideSplash"].includes(action);
      if (isForPhone) return whole?.postMessage(text);
      // The listed answers are Android's. On iOS the first "Android" and the first "ANDROID" in
      // each are swapped, so `"platform": "Android"` becomes `"platform": "iOS"`.
      const known = handlers ? value?.replace("Android", "iOS").replace("ANDROID", "IPHONE") : value;
      const answer = known ? `{"id": ${id}, "ok": true, "value": ${known}}` : `{"id": ${id}, "ok": false}`;
      // Answers only after `postMessage` has returned, so the page isn't called back in the middle
      // of its own call.
      queueMicrotask(() => page.PageDoor?.receive(answer));
    },
  };
  if (handlers) handlers.NativeDoor = small;
  else page.NativeDoor = small;
}

test.each(["Android", "iOS"] as const)(
  "a shell that does only what the README says lets a customer pay: %s",
  async (platform) => {
    const { bank, native, tap, type, see, refused, confirmWithCode } = await usePhone({
      platform,
      prepare: keepToReadme,
      withoutStorage: platform === "Android",
    });
    const paramsOf = (name: string): unknown[] => calls.get(name) ?? [];
    const call = (name: string) => native(name, ...paramsOf(name));
    const [userName, password, response] = paramsOf("userLoginPreSuccess");
    const session = bank.signIn(String(userName), "1234")?.session;
    // `session` comes after the spread, so the bank's own session replaces any in the sample
    // response.
    native("userLoginPreSuccess", userName, password, { ...(response as object), session });

    call("RouteHelper.redirect");
    await tap("Quay lại");
    await see("Đăng nhập để xem số dư");
    call("RouteHelper.redirect");
    await see("Chọn nhà cung cấp");
    call("pushNotification.pushNotificationReceived");
    await refused("Xin chào");
    await tap("Chọn nhà cung cấp");
    await tap("Điện lực Sông Hồng");
    await type("#payElectricQueryPage_paymentCode", "PD0100765434");
    await tap("Tra cứu");
    await tap("Tiếp tục");
    await tap("Thanh toán");
    await confirmWithCode();
    await see("Thanh toán thành công");
    // Leaves exactly 12,108,400; paying twice would leave 11,736,800.
    expect(bank.customers[0]?.balances.wallet).toBe(12_480_000 - 371_600);

    call("changeCurrentLanguage");
    await see("Payment successful");
    call("loginOrLogout");
    await refused("Do you want to sign out?");
    await see("Đăng nhập để xem số dư");
    // The same call opened the payment earlier. After the sign-out it must lead to a demand to
    // sign in.
    call("RouteHelper.redirect");
    await see("You must be logged in");
  },
);

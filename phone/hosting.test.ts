import { expect, test } from "vitest";
import hosting from "../HOSTING.md?raw";
import type { ToNative } from "../src/platform/messages.ts";
import { usePhone } from "./person.ts";

/** The answers of a native shell in HOSTING.md, as JSON. An empty text stands for those that the customer or the bank decides. */
const answers = new Map(
  Array.from(hosting.matchAll(/^- `(\w+)` "(\w+)": (?:`(["{].*?)`)?/gm), ([, plugin, action, value]) => [
    `${plugin}.${action}`,
    value ?? "",
  ]),
);

/** The parameters with which a native shell calls the page by HOSTING.md, by function. */
const calls = new Map(
  Array.from(hosting.matchAll(/^- `([\w.]+)` .*: `(\[.*\])`$/gm), ([, name, params]) => [name, JSON.parse(params ?? "")]),
);

/** Makes native answer only as HOSTING.md says. Calls that the customer, the bank or the start need still go to the stand-in phone. */
function answerAsHostingSays(page: Window): void {
  const handlers = page.NativeDoor ? undefined : page.webkit?.messageHandlers;
  const standIn = page.NativeDoor ?? handlers?.NativeDoor;
  const hosting = {
    postMessage(text: string) {
      const { id, plugin, action }: ToNative = JSON.parse(text);
      const value = answers.get(`${plugin}.${action}`);
      const isForPhone = value === "" || ["wlCommonInitSuccess", "hideSplash"].includes(action);
      if (isForPhone) return standIn?.postMessage(text);
      const json = handlers ? value?.replace("Android", "iOS").replace("ANDROID", "IPHONE") : value;
      const answer = json ? `{"id": ${id}, "ok": true, "value": ${json}}` : `{"id": ${id}, "ok": false}`;
      queueMicrotask(() => page.PageDoor?.receive(answer));
    },
  };
  if (handlers) handlers.NativeDoor = hosting;
  else page.NativeDoor = hosting;
}

test.each(["Android", "iOS"] as const)(
  "a shell that does only what HOSTING.md says lets a customer pay: %s",
  async (platform) => {
    const { bank, callPage, tap, type, see, closeDialog, confirmWithCode } = await usePhone({
      platform,
      preparePage: answerAsHostingSays,
      withoutStorage: platform === "Android",
    });
    const paramsOf = (name: string): unknown[] => calls.get(name) ?? [];
    const call = (name: string) => callPage(name, ...paramsOf(name));
    const [userName, password, response] = paramsOf("userLoginPreSuccess");
    const session = bank.signIn(String(userName), "1234")?.session;
    callPage("userLoginPreSuccess", userName, password, { ...(response as object), session });

    call("RouteHelper.redirect");
    await tap("Quay lại");
    await see("Đăng nhập để xem số dư");
    call("RouteHelper.redirect");
    await see("Chọn nhà cung cấp");
    call("pushNotification.pushNotificationReceived");
    await closeDialog("Xin chào");
    await tap("Chọn nhà cung cấp");
    await tap("Điện lực Sông Hồng");
    await type("#payElectricQueryPage_paymentCode", "PD0100765434");
    await tap("Tra cứu");
    await tap("Tiếp tục");
    await tap("Thanh toán");
    await confirmWithCode();
    await see("Thanh toán thành công");
    expect(bank.customers[0]?.balances.wallet).toBe(12_480_000 - 371_600);

    call("changeCurrentLanguage");
    await see("Payment successful");
    call("loginOrLogout");
    await closeDialog("Do you want to sign out?");
    await see("Đăng nhập để xem số dư");
    call("RouteHelper.redirect");
    await see("You must be logged in");
  },
);

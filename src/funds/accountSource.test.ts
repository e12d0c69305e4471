import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { noSource, state } from "../core/state.ts";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { sourceAmountNew } from "./accountSource.ts";
import { listAccountVi } from "./customerAccounts.ts";
import type { Source } from "./functions.ts";

const SOURCES: Source[] = [
  { sourceId: "1", sourceType: "BANK", sourceObjectNumber: "100", sourceDisplayName: "Lương|100", primarySource: "1" },
  { sourceId: "2", sourceType: "CORECARD", sourceObjectNumber: "9704", sourceDisplayName: "Thẻ|97**", sourceObjectName: "Thẻ" },
];

/** A page with the block that every such service has, and what its caller has heard. */
function openService(sources: Source[] | "" = SOURCES, defaultValue?: string) {
  const native = fakeNative();
  const heard = vi.fn();
  sourceAmountNew({ categoryCode: "D_SAVINGS", defaultValue }, "#savingsPage", heard);
  const answer = (value: object) => {
    native.answer("invoke", { resultCode: "0", ...value });
    native.answer("sign", "signed");
  };
  answer({ sourceAccountList: sources });
  return {
    ...native,
    heard,
    answer,
    /** What the bank was asked last. */
    body: () => (native.asked("invoke")?.[2] as { body: unknown } | undefined)?.body,
    block: () => block?.textContent.replace(/\s+/g, " ").trim(),
    tap(selector: string) {
      document.querySelector<HTMLElement>(`#savingsPage ${selector}`)?.click();
      native.answer("sign", "signed");
    },
  };
}

let block: HTMLElement | null;
beforeEach(() => {
  i18n.i18nData = texts;
  document.body.innerHTML = `<div id="savingsPage"><section class="source-ct"><p class="source-type"></p>
    <button class="dropdown-label"><img class="source-icon"><span class="source-name"></span> <span class="source-number"></span>
    <span class="source-amount"></span></button><div class="source-list" hidden></div></section></div>`;
  block = document.querySelector(".dropdown-label");
  state.SOURCE_AMOUNT = { ...noSource(), accountEwallet: "of the last service", availableBalance: 5 };
});

test("the caller hears of the first source, and of another once its balance is known", () => {
  const service = openService();
  expect(state.SOURCE_AMOUNT).toEqual(noSource());
  expect(service.body()).toMatchObject({ sourceObjectNumber: "100", header: { sourceType: "BANK", sourceId: "" } });
  service.answer({ availableBalance: "1500", minBalance: "50" });
  expect(service.heard).toHaveBeenCalledExactlyOnceWith(state.SOURCE_AMOUNT);
  expect(state.SOURCE_AMOUNT).toMatchObject({ accountEwallet: "100", availableBalance: "1500", minBalance: "50", ccy: "VND" });
  expect([service.block(), state.SOURCE_AMOUNT.flagChangeAccount]).toEqual(["100 1,500 đ", false]);

  service.tap(".dropdown-label");
  service.tap(".select-option:last-child");
  expect(service.body()).toMatchObject({ sourceObjectNumber: "9704", header: { sourceId: "2" } });
  // Whoever pays now must not take the old balance for that of the new source
  expect(state.SOURCE_AMOUNT).toMatchObject({ accountEwallet: "9704", availableBalance: "" });
  expect(service.heard).toHaveBeenCalledTimes(1);
  service.answer({ availableBalance: "7" });
  expect(service.heard).toHaveBeenLastCalledWith(expect.objectContaining({ flagChangeAccount: true, availableBalance: "7" }));
  expect(service.block()).toBe("Thẻ 97** 7 đ");

  const asked = service.calls.length;
  service.tap(".source-type");
  service.tap(".select-option:last-child");
  expect(service.calls.slice(asked).some(({ action }) => action === "invoke")).toBe(false);
});

test("a slow balance never stands beside another source, and a failed one leaves none", () => {
  const service = openService(SOURCES, "9704");
  service.answer({ availableBalance: "7" });
  service.tap(".dropdown-label");
  service.tap(".select-option:first-child");
  const slow = service.calls.filter(({ action }) => action === "invoke").at(-1);
  const next = openService();
  next.answer({ availableBalance: "1500" });
  window.PageDoor?.receive(JSON.stringify({ id: slow?.id, ok: true, value: { resultCode: "0", availableBalance: "1" } }));
  expect([next.block(), state.SOURCE_AMOUNT.availableBalance]).toEqual(["100 1,500 đ", "1500"]);

  next.tap(".source-type");
  next.tap(".select-option:last-child");
  next.fail("invoke");
  expect([next.block(), state.SOURCE_AMOUNT.availableBalance]).toEqual(["Thẻ 97** _", ""]);
  expect(next.heard).toHaveBeenCalledTimes(1);
});

test.each([
  ["a refusal", (service: Service) => service.answer({ resultCode: "ZLV-1" }), 1],
  ["no connection", (service: Service) => service.fail("invoke"), 0],
])("after %s the block says that there is no source, and nothing can be taken from one", (_, goWrong, calls) => {
  const service = openService();
  goWrong(service);
  expect([service.block(), state.SOURCE_AMOUNT]).toEqual([`${texts["auto_payment.sourceNull"]} _`, noSource()]);
  expect(service.heard).toHaveBeenCalledTimes(calls);
  service.tap(".dropdown-label");
  expect(document.querySelector<HTMLElement>(".source-list")?.hidden).toBe(true);
});
type Service = ReturnType<typeof openService>;

test("a customer without a source is told, and an only source offers no list", () => {
  const none = openService("");
  expect(none.asked("show")?.[1]).toBe("Không tìm thấy thông tin tài khoản nguồn");
  expect(none.heard).not.toHaveBeenCalled();
  const one = openService(SOURCES.slice(0, 1));
  one.answer({ availableBalance: "0" });
  one.tap(".dropdown-label");
  expect([one.block(), document.querySelector<HTMLElement>(".source-list")?.hidden]).toEqual(["100 0 đ", true]);
});

test("closed wallet accounts are left out", () => {
  const native = fakeNative();
  const done = vi.fn();
  const ask = (customerAccount: unknown) => {
    listAccountVi({ categoryCode: "D" }, done);
    native.answer("invoke", { resultCode: "0", customerAccount });
  };
  const open = { account: { accountNo: "1", accountStatus: "A", accountClass: "MERCHNT" } };
  ask([open, { account: { accountNo: "2", accountStatus: "C" } }]);
  expect(done).toHaveBeenLastCalledWith([{ ...open.account, accountClassName: "Merchant" }]);
  ask({ account: { accountStatus: "C" } });
  expect(done).toHaveBeenLastCalledWith([]);
});

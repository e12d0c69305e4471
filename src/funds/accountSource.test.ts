/*
 * Tests how a page gets its account: the bank lists the accounts, one is chosen, and its balance
 * is requested separately. A fake native stands in for the bank, so nothing moves on until a test
 * answers, which lets the tests look at the states in between. `openService` sets up a page and
 * returns both the answering side and readers for what the customer sees. The chosen account is
 * kept by page id, outside the page's elements.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { startVisit } from "../backend/visit.ts";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { showAccountPicker } from "./accountSource.ts";
import { fetchWalletAccounts } from "./customerAccounts.ts";
import type { Source } from "./functions.ts";
import { chosenSource, toggleSourceList, whenSourceReady } from "./picker.ts";

/**
 * The two differ in what the label shows. The first has no `sourceObjectName`, so its label starts
 * with the number 100. The second shows that name and then `97**`, the part of `sourceDisplayName`
 * after the bar, not the full number 9704.
 */
const SOURCES: Source[] = [
  { sourceId: "1", sourceType: "BANK", sourceObjectNumber: "100", sourceDisplayName: "Lương|100", primarySource: "1" },
  { sourceId: "2", sourceType: "CORECARD", sourceObjectNumber: "9704", sourceDisplayName: "Thẻ|97**", sourceObjectName: "Thẻ" },
];

interface Bank {
  answer(value: object): void;
  fail(action: string): void;
  /** Presses the main button of the dialog. */
  read(): void;
}

/** Opens a page with the usual source block. Returns the bank's and native's part, and what the customer sees. */
function openService(listSources = (bank: Bank) => bank.answer({ sourceAccountList: SOURCES }), page = "savingsPage") {
  // Must come before `showAccountPicker`, which calls native at once.
  const native = fakeNative();
  const changed = vi.fn();
  showAccountPicker(startVisit(page), page, { categoryCode: "D_SAVINGS" }, changed);
  // Also signs the request that may follow from the answer: after the list, the request for the
  // balance goes out only once it is signed. `value` is spread last, so a test can replace the
  // result code "0" with a refusal.
  const answer = (value: object) => {
    native.answer("invoke", { resultCode: "0", ...value });
    native.answer("sign", "signed");
  };
  // `answer` stands after the spread and so replaces native's method of that name, which takes an
  // action as well as a value.
  listSources({ ...native, answer, read: () => native.answer("show", true) });
  const place = document.getElementById(page);
  return {
    ...native,
    changed,
    answer,
    /** What the bank was asked last. */
    body: () => (native.lastArgs("invoke")?.[2] as { body: unknown } | undefined)?.body,
    // The spans are separated by line breaks and indentation in the HTML, so runs of white space
    // are reduced to one space before comparing.
    block: () => place?.querySelector(".dropdown-label")?.textContent.replace(/\s+/g, " ").trim(),
    list: () => place?.querySelector<HTMLElement>(".source-list")?.hidden === false,
    pick(row: number) {
      toggleSourceList(page);
      place?.querySelectorAll<HTMLElement>(".select-option")[row]?.click();
      native.answer("sign", "signed");
    },
    // Signs as well, because `whenSourceReady` asks the bank again if the last attempt to get the
    // balance failed.
    pay(f: () => void) {
      whenSourceReady(page, f);
      native.answer("sign", "signed");
    },
    said: () => native.calls.filter(({ plugin }) => plugin === "SimpleDialogPlugin").at(-1)?.args[1],
    indicator: () => native.calls.filter(({ plugin }) => plugin === "LoadingPlugin").at(-1)?.action,
  };
}

beforeEach(() => {
  i18n.i18nData = texts;
  // Both pages use the same class names, so the picker must look for its elements inside its own
  // page.
  document.body.innerHTML = ["savingsPage", "loanPage"]
    .map(
      (id) => `<div id="${id}"><section class="source-ct"><p class="source-type"></p>
    <button class="dropdown-label"><img class="source-icon"><span class="source-name"></span> <span class="source-number"></span>
    <span class="source-amount"></span></button><div class="source-list" hidden></div></section></div>`,
    )
    .join("");
});

test("`onChange` runs as soon as an account is chosen; each page has its own account", () => {
  const savings = openService();
  // The balance has been requested but not answered yet, and `changed` has already run: a choice
  // doesn't wait for its balance.
  expect(savings.body()).toMatchObject({ sourceObjectNumber: "100", header: { sourceType: "BANK" } });
  expect(savings.changed).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ sourceObjectNumber: "100" }));
  // The bank sends amounts as text. The comma is dropped and the fraction cut off, so "1,500.75"
  // becomes 1500, which the label shows as 1,500 đ.
  savings.answer({ availableBalance: "1,500.75", minBalance: "50" });
  expect(chosenSource("savingsPage")).toMatchObject({ availableBalance: 1500, minBalance: 50, ccy: "VND" });
  expect(savings.block()).toBe("100 1,500 đ");

  // Choosing the same account again changes nothing
  savings.pick(0);
  expect([savings.changed.mock.calls.length, savings.block(), savings.list()]).toEqual([1, "100 1,500 đ", false]);

  savings.pick(1);
  expect(savings.body()).toMatchObject({ sourceObjectNumber: "9704", header: { sourceType: "CORECARD", sourceId: "2" } });
  // A customer who pays now must not see the old balance beside the new account
  expect(chosenSource("savingsPage")?.sourceObjectNumber).toBe("9704");
  expect(chosenSource("savingsPage")?.availableBalance).toBeUndefined();
  expect([savings.changed.mock.calls.length, savings.list()]).toEqual([2, false]);
  savings.answer({ availableBalance: "7" });
  // The count stays at 2, as the arrival of a balance isn't a change of account.
  expect([savings.changed.mock.calls.length, savings.block()]).toEqual([2, "Thẻ 97** 7 đ"]);

  // Opens the second page while the first still has its card chosen. Each page must then report
  // its own account.
  openService(undefined, "loanPage").answer({ availableBalance: "3" });
  expect(chosenSource("savingsPage")?.sourceObjectNumber).toBe("9704");
  expect(chosenSource("loanPage")?.sourceObjectNumber).toBe("100");
});

test("a payment waits for the balance of the page's account, and stops if that can't be loaded", async () => {
  const service = openService();
  const pay = vi.fn();
  service.pay(pay);
  expect([pay.mock.calls.length, service.indicator()]).toEqual([0, "show"]);
  service.answer({ availableBalance: "1500" });
  expect(pay).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ availableBalance: 1500 }));
  // The indicator is updated in a microtask, so the test lets one pass before it looks.
  await Promise.resolve();
  expect(service.indicator()).toBe("hide");

  service.pick(1);
  // Keeps the card's request, to answer it by its id after the customer has gone back to the first
  // account.
  const slow = service.calls.filter(({ action }) => action === "invoke").at(-1);
  service.pick(0);
  // Text that isn't a number counts as a failed balance, not as zero: the label shows `_` and
  // offers another try.
  service.answer({ availableBalance: "about 5" });
  // The late answer belongs to the card, which is no longer chosen. Its balance of 1 must neither
  // appear beside account 100 nor hide the failure.
  window.PageDoor?.receive(JSON.stringify({ id: slow?.id, ok: true, value: { resultCode: "0", availableBalance: "1" } }));
  expect([service.block(), service.said()]).toEqual(["100 _ Thử lại", texts["mes.service_error"]]);
  service.pay(pay);
  service.answer({ resultCode: "ZLV-1", resultDesc: "Bận" });
  await Promise.resolve();
  // The refusal drops the waiting payment, so the count is still 1 from the first payment. The
  // customer reads the bank's own `resultDesc`.
  expect([pay.mock.calls.length, service.indicator(), service.said()]).toEqual([1, "hide", "Bận"]);
  // The next tap asks the bank again
  service.pay(pay);
  // A negative balance is a valid answer. `whenSourceReady` only waits for the balance and leaves
  // it to the payment to judge the amount.
  service.answer({ availableBalance: "-20" });
  expect(pay).toHaveBeenLastCalledWith(expect.objectContaining({ availableBalance: -20 }));
});

// The first three cases fail as requests. In the last two the bank answers with success, but the
// content is unusable: empty text in place of a list, and a display name that isn't text. All five
// must end in the same state.
test.each<[string, (bank: Bank) => void]>([
  ["a refusal", ({ answer }) => answer({ resultCode: "ZLV-1" })],
  ["an identity check", ({ answer }) => answer({ resultCode: "ZLV-1242" })],
  ["no connection", ({ fail }) => fail("invoke")],
  ["an empty list", ({ answer }) => answer({ sourceAccountList: "" })],
  ["a name that is a list", ({ answer }) => answer({ sourceAccountList: { ...SOURCES[0], sourceDisplayName: ["Lương"] } })],
])("after %s the page says that there is no account, and a tap asks the bank again", (_, goWrong) => {
  const service = openService((bank) => {
    goWrong(bank);
    bank.read();
  });
  expect(service.block()).toBe(`${texts["auto_payment.sourceNull"]} _ Thử lại`);
  expect(chosenSource("savingsPage")).toBeUndefined();
  expect(service.changed.mock.calls[0]?.[0]).toBeUndefined();
  toggleSourceList("savingsPage");
  // The first tap asked for the list again instead of opening it, so the bank can now answer with
  // one account.
  service.answer({ sourceAccountList: SOURCES.slice(0, 1) });
  // Zero is a real balance and is shown as `0 đ`, unlike a missing one, which is shown as `_`.
  service.answer({ availableBalance: "0" });
  toggleSourceList("savingsPage");
  expect([service.block(), service.list()]).toEqual(["100 0 đ", false]);
});

test("closed wallet accounts are left out", () => {
  const native = fakeNative();
  const done = vi.fn();
  const ask = (customerAccount: unknown) => {
    fetchWalletAccounts(startVisit("loanPage"), { categoryCode: "D" }, done);
    native.answer("invoke", { resultCode: "0", customerAccount });
  };
  const open = { account: { accountNo: "1", accountStatus: "A" } };
  // Status `C` marks the closed account, which is dropped. The other is handed over without the
  // `account` object that wraps it in the answer.
  ask([open, { account: { accountNo: "2", accountStatus: "C" } }]);
  expect(done).toHaveBeenLastCalledWith([open.account]);
  // A single account may come as a bare object instead of a list. As it is closed, the callback
  // gets an empty list, not undefined.
  ask({ account: { accountStatus: "C" } });
  expect(done).toHaveBeenLastCalledWith([]);
});

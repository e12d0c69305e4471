import { expect, test } from "vitest";
import type { RequestContext } from "../../phone/bank/context.ts";
import { makeOperators } from "../../phone/bank/payment/operators.ts";
import { PROVIDERS } from "../../phone/bank/payment/providers.ts";
import { findField, readText } from "../../phone/person/find.ts";
import { type Person, usePhone } from "../../phone/person.ts";
import { SERVICES, type ServiceTile } from "../../phone/shell/home/services.ts";
import { BILLERS, CATEGORYCODE, UITYPE } from "../core/constants.ts";

// A provider can be opened from the list, by native, from a reminder or from the transaction book, even on another provider's page. Each
// payment must be the same as on a new phone, where the provider is picked from the list, whatever an earlier visit has left behind.

interface Provider {
  code: string;
  name: string;
  billType?: string;
  /** The type of the page on which the provider is paid, if that isn't the page of the service. */
  uiType?: string;
}

type Opener = (person: Person, service: ServiceTile, provider: Provider) => Promise<void>;

const CODE = "10234";

const OPERATORS: Provider[] = makeOperators({ say: (vi: string) => vi } as unknown as RequestContext).map((one) => ({
  code: one.productCode ?? "",
  name: (one.isLeaf === "N" ? one.merchantName : one.merchantSiteName) ?? "",
  uiType: one.appUIType === "HL" ? UITYPE.HLAPT : UITYPE.OTHERAPT,
}));

/** True for the name of a provider, unless a service has the same name. */
const isProvider = (name: string) =>
  !SERVICES.some(({ services }) => services.some(({ vi }) => vi === name)) &&
  (PROVIDERS.some(({ providerName }) => providerName === name) || OPERATORS.some((one) => one.name === name));

/** Returns one provider of a service for each page and each way to choose bills. The others are paid like these. */
function providersOf({ categoryCode }: ServiceTile): Provider[] {
  const listed = PROVIDERS.filter(({ categories }) => categories.includes(categoryCode)).map(
    ({ providerCode, providerName, billType, uiType }) => ({ code: providerCode, name: providerName, billType, uiType }),
  );
  const providers = categoryCode === CATEGORYCODE.FLATS ? OPERATORS : listed;
  return providers.filter(
    ({ uiType, billType }, i) =>
      (!uiType || uiType in BILLERS) && providers.findIndex((one) => one.uiType === uiType && one.billType === billType) === i,
  );
}

/** All services but that of the lottery companies, which have no codes and open only from the list. */
const BILLS = SERVICES.flatMap(({ services }) => services).filter(({ uiType }) => uiType in BILLERS && uiType !== UITYPE.LOTTERY);

const cases = BILLS.flatMap((service) =>
  providersOf(service).map((provider) => [service.vi, provider.name, { service, provider }] as const),
);

test.each(cases)("%s, %s: the payment is the same wherever the provider was opened", async (_, __, { service, provider }) => {
  const first = await usePhone({ signedIn: true, beforeSkip: () => {} });
  await fromList(first, service, provider);
  const expected = await pay(first);
  expect(expected).toMatchObject({ isPaid: true });

  const person = await usePhone({ signedIn: true, beforeSkip: () => {} });
  const others = providersOf(service).filter(({ name }) => name !== provider.name);
  for (const [way, open] of [...openersOf(provider), ...others.flatMap(openersAfter)]) {
    for (const one of [...others.slice(0, 1), provider]) await leaveTraces(person, service, one);
    person.bank.reset();
    await open(person, service, provider);
    expect.soft(await pay(person), way).toEqual(expected);
    await closeDialog(person);
  }
});

function openersOf({ code, name, billType }: Provider): [string, Opener][] {
  const isOneOfSeveral =
    OPERATORS.some((one) => one.code === code && one.name !== name) ||
    PROVIDERS.some(({ providerCode, providerName }) => providerCode === code && providerName !== name);
  const byCode: [string, Opener][] = [
    ["native, by its code", fromNative({ providerCode: code })],
    [
      "a reminder",
      async ({ callPage, skipTime }) => {
        callPage("RemindPayment.goToPaymentFeature", code, CODE);
        await skipTime(4000);
      },
    ],
  ];
  return [
    ["the list", fromList],
    ["native, by code and name", fromNative({ providerCode: code, providerName: name })],
    ["a favourite", fromNative({ providerCode: code, providerName: name, billType })],
    // If several providers have this code, the customer has to pick one
    ...(isOneOfSeveral ? [] : byCode),
    [
      "the book",
      async (person, service, provider) => {
        await openTile(person, service);
        await fromBook(person, provider);
      },
    ],
  ];
}

/** Ways to open a provider from the page of another one. */
const openersAfter = (other: Provider): [string, Opener][] => [
  [
    `the list, after ${other.name}`,
    async (person, service, provider) => {
      await lookUp(person, service, other);
      await pick(person, provider);
    },
  ],
  [
    `the book, after ${other.name}`,
    async (person, service, provider) => {
      await lookUp(person, service, other);
      await fromBook(person, provider);
    },
  ],
];

const fromNative =
  (provider: object): Opener =>
  async ({ callPage, skipTime }, { uiType, categoryCode }) => {
    callPage("RouteHelper.redirect", { uiType, categoryCode, ...provider });
    await skipTime(3000);
  };

const fromList: Opener = async (person, service, provider) => {
  await openTile(person, service);
  await pick(person, provider);
};

async function openTile({ callPage, tap, skipTime }: Person, { vi }: ServiceTile): Promise<void> {
  callPage("loadHome");
  await skipTime(1500);
  await tap(vi);
  await skipTime(1500);
}

const PAGE = ".ui-page-active";

async function pick({ tap, skipTime }: Person, { name }: Provider): Promise<void> {
  await tap(`${PAGE} [id$=_providerName]`);
  await tap(name);
  await skipTime(2000);
}

/** Picks the provider from the transaction book or, on pages without it, from the list. */
async function fromBook(person: Person, provider: Provider): Promise<void> {
  const { bank, tap, skipTime } = person;
  const { code: providerCode, name: providerName, billType } = provider;
  if (!shown(person, "[fn-click*=openAddressBook]").length) return pick(person, provider);
  bank.savedPayees = () => [{ providerCode, providerName, inputValue: CODE, billType }];
  await tap(`${PAGE} [fn-click*=openAddressBook]`);
  await tap(CODE);
  await skipTime(2000);
}

/** Leaves another source, another code, amounts and ticks on the provider's page, without paying. */
async function leaveTraces(person: Person, service: ServiceTile, provider: Provider): Promise<void> {
  const { callPage, tap, skipTime } = person;
  await lookUp(person, service, provider);
  await tap(`${PAGE} [id$=_sourceLabel]`);
  await tap("Thẻ ghi nợ");
  await fillIn(person, "777000");
  for (const box of shown(person, ".bills input:not(:disabled)")) await tap(`#${box.id}`);
  await skipTime(1500);
  await closeDialog(person);
  callPage("loadHome");
  await skipTime(1500);
}

async function lookUp(person: Person, service: ServiceTile, provider: Provider): Promise<void> {
  await fromList(person, service, provider);
  await search(person, "77775");
}

/** Pays what the page proposes. Returns what the customer has seen on the way, and the orders that the bank got. */
async function pay(person: Person): Promise<object> {
  const { phone, bank, tap, skipTime, confirmWithCode } = person;
  const before = bank.requests.length;
  const [provider, heading] = [textOf(person, "[id$=_providerName]"), textOf(person, "[data-role=header]")];
  const query = {
    page: pageOf(person).id,
    source: textOf(person, "[id$=_sourceLabel]"),
    provider,
    isHeadedByAnother: heading !== provider && isProvider(heading),
  };
  await search(person, CODE);
  const [box] = shown(person, ".bills input:not(:disabled)");
  if (box && !shown(person, ".bills input:checked").length) await tap(`#${box.id}`);
  await fillIn(person, "200000");
  const found = textOf(person, ".bill-result");
  const [contract] = shown(person, ".actionBillId");
  if (contract) await tap(readText(contract));
  else if (shown(person, ".fix-bottom .btn").length) await tap(`${PAGE} .fix-bottom .btn:last-child`);
  await skipTime(2500);
  const confirmation = readText(pageOf(person));
  if (shown(person, "#paymentVerifyPage_submit").length) {
    await tap("#paymentVerifyPage_submit");
    await skipTime(1500);
    // Small payments need no OTP
    if (findField(phone, "Mã OTP")) await confirmWithCode();
    await skipTime(2500);
  }
  const orders = bank.requests.slice(before).filter(({ fn }) => /^(init|do|confirm|payment|topup)/.test(fn));
  return { ...query, found, confirmation, orders: orders.map(paidBy), isPaid: readText(pageOf(person)).includes("thành công") };
}

const PAID = [
  "billInfos",
  "totalAmount",
  "amount",
  "debitAccountNo",
  "receiveAccount",
  "customerCode",
  "merchantSiteId",
  "accountTrans",
];

/** Returns what a request pays, to whom and from which source. */
function paidBy({ fn, body }: { fn: string; body: Record<string, unknown> }): object {
  const { providerCode, sourceType, sourceId } = body.header as Record<string, unknown>;
  return { fn, providerCode, sourceType, sourceId, ...Object.fromEntries(PAID.map((field) => [field, body[field]])) };
}

async function search(person: Person, code: string): Promise<void> {
  const [field] = shown(person, "[id$=_paymentCode]");
  if (field) await person.type(`#${field.id}`, code);
  if (!shown(person, ".search_billInfo").length) return;
  await person.tap(`${PAGE} .search_billInfo`);
  await person.skipTime(2000);
  await closeDialog(person);
}

/** Fills in all empty fields. */
async function fillIn(person: Person, amount: string): Promise<void> {
  for (const field of shown(person, "[data-role=content] :is(input:not([type=checkbox], [type=radio]), textarea)")) {
    if (!field.value) await person.type(`#${field.id}`, field.matches(".autoNumber1") ? amount : "Tháng 12");
  }
}

async function closeDialog({ phone, skipTime }: Person): Promise<void> {
  phone.layers.at(-1)?.close();
  await skipTime(1000);
}

const pageOf = ({ phone }: Person) => phone.web.contentDocument?.querySelector(PAGE) ?? document.createElement("div");

const shown = (person: Person, selector: string) =>
  [...pageOf(person).querySelectorAll<HTMLInputElement>(selector)].filter((one) => one.checkVisibility());

const textOf = (person: Person, selector: string) => shown(person, selector).map(readText).join(" ");

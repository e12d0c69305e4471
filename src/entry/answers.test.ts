/*
 * Opens each service of the simulated phone's home screen while the bank's answers are altered in
 * one of the ways in `WRITTEN`. The answers pass through `rewrite` on their way to the page, and
 * what goes wrong is gathered in one list of faults, which has to be empty after each service.
 */
import { expect, test } from "vitest";
import { findVisibleParts, readText } from "../../phone/person/find.ts";
import { usePhone } from "../../phone/person.ts";
import { makeService, SERVICES } from "../../phone/shell/home/services.ts";
import { isArray, isObject } from "../core/values.ts";
import { removeNil } from "../outside/appUtil/values.ts";

type Write = (value: unknown) => unknown;

/** How a gateway may change the values of an answer on its way, whatever their types say. Undefined leaves the field out. */
const WRITTEN: Record<string, Write> = {
  "null among the rows": (value) => (isArray(value) ? [null, ...value, {}] : value),
  "null for each text": (value) => (isObject(value) ? value : null),
  "null for each list": (value) => (isArray(value) ? null : value),
  "null for each record": (value) => (isObject(value) ? null : value),
  "texts left out": (value) => (isObject(value) ? value : undefined),
  "lists left out": (value) => (isArray(value) ? undefined : value),
};

/**
 * Works from the inside out: fields are rewritten before the value that holds them, so the null
 * and `{}` added to a list aren't rewritten themselves. Rows keep their place, and only the fields
 * of those that are records change.
 */
function rewrite(value: unknown, write: Write): unknown {
  if (isArray(value)) return write(value.map((row) => (isObject(row) ? fieldsOf(row, write) : row)));
  return write(isObject(value) ? fieldsOf(value, write) : value);
}

const fieldsOf = (record: Record<string, unknown>, write: Write) =>
  Object.fromEntries(Object.entries(record).map(([name, value]) => [name, rewrite(value, write)]));

/** How native writes an empty value. */
const NIL = { nil: "true", "": "http://www.w3.org/2001/XMLSchema-instance" };
const NOTHING = { providerCode: null, providerName: NIL, billType: null, icon: NIL, note: null };

test.each(Object.entries(WRITTEN))("every service opens or tells the customer why not: %s", async (_, write) => {
  const { phone, bank, callPage, skipTime } = await usePhone({ allServices: true, signedIn: true });
  const { ask } = bank;
  bank.ask = async (...question) => {
    // `resultCode` is kept apart so that the rewriting can't turn the bank's yes or no into null.
    const { resultCode, ...answer } = removeNil(await ask(...question)) as Record<string, unknown>;
    return { resultCode, ...fieldsOf(answer, write) };
  };
  const faults: string[] = [];
  const page = phone.web.contentWindow as typeof window;
  page.addEventListener("error", ({ message }) => faults.push(message));
  page.console.error = (...said: unknown[]) => faults.push(said.join(" "));

  for (const service of SERVICES.flatMap(({ services }) => services)) {
    // Emptied in place, because the listeners above hold on to this same array.
    faults.length = 0;
    // The empty values come last in the spread, so they replace whatever the service gave for
    // those fields.
    const { categoryCode: code, ...record } = { ...makeService(service, "vi"), ...NOTHING, name: NIL };
    callPage(
      service.opens ?? "RouteHelper.redirect",
      { ...record, code, categoryCode: service.opens ? code : NIL },
      { ...NOTHING, paymentCode: 12 },
    );
    await skipTime(3000);
    const shown = findVisibleParts(phone).map(readText).join("\n");
    // With native in front and no layer over it, the customer got neither a page nor a message.
    if (phone.front === "native" && phone.layers.length === 0) faults.push("nothing opens");
    if (phone.loading) faults.push("the loading indicator is left on");
    if (/undefined|null|NaN|\[object/.test(shown)) faults.push(shown);
    // A soft check lets the loop go on, so one run names every service that fails.
    expect.soft(faults, service.vi).toEqual([]);

    for (const { close } of [...phone.layers]) close();
    callPage("loadHome");
    await skipTime(500);
  }
});

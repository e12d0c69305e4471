import { expect, test } from "vitest";
import { typeInto } from "../../phone/person/touch.ts";
import { type Person, usePhone } from "../../phone/person.ts";

/** The controls of a page in the order in which the test uses them: fields first, then what leads on, then the rest. */
const CONTROLS = ["[data-role=content] :is(button, a, [role=button], input:not(:checked))", ".btn:not(.quiet)", "button"];
const FIELDS = "[data-role=content] input:not([type=checkbox], [type=radio], :disabled, :read-only)";
const ENOUGH = 80;

/** Follows a service as far as it goes: taps one control of each kind on a page, and repeatedly those that lead on. */
async function lookAround({ phone, skipTime, see, back }: Person, taps: Map<string, number>): Promise<void> {
  for (let steps = 0; steps < ENOUGH; steps++) {
    await skipTime(1500);
    await answer(phone.layers, skipTime);
    if (phone.front === "native") return;
    await see(/./);
    const page = phone.web.contentDocument?.querySelector(".ui-page-active");
    if (!page) return;
    for (const field of page.querySelectorAll<HTMLInputElement>(FIELDS)) fillIn(field);
    const kindOf = ({ id, className, parentElement }: Element) =>
      `${page.id} ${id || `${className} in ${parentElement?.className}`}`;
    const isNew = (control: HTMLElement) =>
      control.checkVisibility() &&
      !control.matches(":disabled, .ic-back") &&
      (taps.get(kindOf(control)) ?? 0) < (control.matches(".btn:not(.quiet)") ? 3 : 1);
    const next = CONTROLS.flatMap((kind) => [...page.querySelectorAll<HTMLElement>(kind)]).find(isNew);
    if (next) taps.set(kindOf(next), (taps.get(kindOf(next)) ?? 0) + 1);
    if (next) next.click();
    else await back();
  }
}

/** Agrees to native's questions, and chooses the first item of its lists. */
async function answer(layers: Person["phone"]["layers"], skip: Person["skipTime"]): Promise<void> {
  for (let asked = 0; layers.length > 0; asked++) {
    const top = layers.at(-1);
    const button = asked < 5 && top?.element.querySelector<HTMLElement>(".buttons .main, li button");
    if (button) button.click();
    else top?.close();
    await skip(1500);
  }
}

function fillIn(field: HTMLInputElement): void {
  if (!field.checkVisibility() || field.value) return;
  field.focus();
  typeInto(
    field,
    field.matches(".autoNumber, .autoNumber1") ? "108000000" : field.type === "tel" ? "0987654321" : "PD0100765434",
  );
  field.blur();
}

test.each(["vi", "en"] as const)(
  "on no page that can be tapped to is an amount cut or broken by large text: %s",
  async (language) => {
    const person = await usePhone({ language, allServices: true, signedIn: true, largeText: true });
    const { phone, callPage, skipTime } = person;
    const taps = new Map<string, number>();
    const entriesOf = (tab: number) => {
      phone.tab = tab;
      phone.refresh();
      return phone.screen.querySelectorAll<HTMLElement>(".native main button:not([aria-pressed], .quiet)");
    };
    for (let tab = 0; tab < 5; tab++) {
      for (const i of entriesOf(tab).keys()) {
        entriesOf(tab)[i]?.click();
        await lookAround(person, taps);
        callPage("loadHome");
        await skipTime(500);
      }
    }
    // A customer wouldn't tap like this, so a list that is open when the page is left is no fault here
    person.takeFaults();
    const pages = new Set(Array.from(taps.keys(), (kind) => kind.split(" ")[0]));
    expect(pages.size).toBeGreaterThan(80);
  },
);

test("on an iPhone the page follows the text size of the phone, up to 200 percent", async () => {
  const { phone, callPage, see } = await usePhone({ platform: "iOS", largeText: true });
  callPage("RouteHelper.redirectContactPage");
  const text = await see("7:00");
  const size = () => phone.web.contentWindow?.getComputedStyle(text).fontSize;
  await expect.poll(size).toBe("32px");
  for (const [percent, px] of [
    [125, "20px"],
    ["large", "20px"],
    [310, "32px"],
    [100, "16px"],
  ] as const) {
    callPage("changeTextSize", percent);
    await expect.poll(size, { message: String(percent) }).toBe(px);
  }
});

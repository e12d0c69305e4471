// Runs in the page that is measured, beside the stand-in phone: what can only be timed from there.
import { openPhone } from "../../phone/phone.ts";
import { signIn } from "../../phone/shell/login.ts";
import { entryOf, SERVICES } from "../../phone/shell/services.ts";
import { UITYPE } from "../../src/core/constants.ts";

/** Calls of native that open a screen each, every one from a view file of its own. */
const TEN_SERVICES: [entry: string, ...params: unknown[]][] = [
  ...[UITYPE.ELECTRIC, UITYPE.POST_PAID, UITYPE.TRANSPORT, UITYPE.V_CAPITAL, UITYPE.ELEC_TUITION].map(biller),
  ["RouteHelper.gotoTermUsePage"],
  ["RouteHelper.openPersonalInformationPage"],
  ["RouteHelper.openChangePasswordPage"],
  ["openStaticPage", "CONTACT"],
  ["openStaticPage", "INTRO"],
];

function biller(uiType: string): [string, string] {
  const service = SERVICES.flatMap(({ services }) => services).find((one) => one.uiType === uiType);
  if (!service) throw new Error(`The phone has no service ${uiType}`);
  return ["RouteHelper.redirect", JSON.stringify(entryOf(service, "vi"))];
}

export async function startPhone() {
  const place = document.createElement("div");
  place.style.cssText = "position:relative;width:360px;height:640px";
  document.body.replaceChildren(place);
  const phone = openPhone(place, { app: "/app/index.html" });
  await phone.ready;
  // The start ends with a clean-up that opens native's home screen
  await pause(600);
  // What native draws is no part of what is measured
  phone.refresh = () => {};
  for (const drawn of phone.screen.querySelectorAll(".native, .loading")) drawn.remove();
  const page = phone.web.contentWindow as Window;
  const signInFirst = () => {
    const [customer] = phone.bank.customers;
    if (customer) signIn(phone, customer.userName, customer.password);
  };
  signInFirst();

  /** Gives the milliseconds from native's call to the frame that shows the page. */
  async function open(index: number): Promise<number> {
    const [entry = "", ...params] = TEN_SERVICES[index % TEN_SERVICES.length] ?? [];
    const called = performance.now();
    phone.call(entry, ...params);
    while (phone.front !== "web") await new Promise((resolve) => phone.screen.addEventListener("stir", resolve, { once: true }));
    await new Promise((resolve) => page.requestAnimationFrame(() => afterThisFrame(resolve)));
    const took = performance.now() - called;
    if (phone.layers.length > 0) throw new Error(`${entry}: ${phone.layers[0]?.element.textContent}`);
    return took;
  }

  async function goHome(): Promise<void> {
    phone.call("loadHome");
    while (phone.front === "web") await pause(0);
  }

  async function signOut(): Promise<void> {
    phone.call("loginOrLogout");
    while (phone.layers.length === 0) await pause(0);
    phone.layers[0]?.close(true);
    // The page takes its screens out of the document half a second later
    await pause(600);
  }

  return {
    async firstOpenings(): Promise<number[]> {
      const times: number[] = [];
      for (const index of TEN_SERVICES.keys()) {
        times.push(await open(index));
        // What the page does after it is on screen belongs to no later opening
        await pause(300);
        await goHome();
      }
      return times;
    },

    /** Script, style and layout of page changes, in milliseconds each. The wait for the frame in between is left out. */
    async changePages(count: number): Promise<number[]> {
      const pages: string[] = [];
      for (const index of TEN_SERVICES.keys()) {
        await open(index);
        await pause(300);
        pages.push(page.document.querySelector(".ui-page-active")?.id ?? "");
      }
      const times: number[] = [];
      for (let change = 0; change < count; change++) {
        times.push(await changeTo(pages[change % pages.length] ?? ""));
        await pause(50);
      }
      return times;
    },

    /** Opens one service after the other, each from native's home screen. */
    async openServices(count: number): Promise<void> {
      for (let opening = 0; opening < count; opening++) {
        if (opening % 100 === 50) {
          await signOut();
          signInFirst();
        }
        await open(opening);
        await goHome();
      }
      // The last answers of the bank, and whatever still has a timer
      await pause(3000);
      phone.calls.length = phone.bank.asked.length = 0;
    },
  };

  async function changeTo(id: string): Promise<number> {
    let frameBegan = 0;
    page.requestAnimationFrame(() => {
      frameBegan = performance.now();
    });
    const called = performance.now();
    phone.call("changePageMobile", id);
    // Native answers within this very task: some turns later all that follows from the call is done
    for (let turn = 0; turn < 100; turn++) await undefined;
    const script = performance.now() - called;
    return new Promise((resolve) =>
      page.requestAnimationFrame(() => {
        page.document.body.getBoundingClientRect();
        resolve(script + performance.now() - frameBegan);
      }),
    );
  }
}

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** A message is the first thing to come after the frame has been drawn; a timer would stand behind all else. */
function afterThisFrame(f: (event: Event) => void): void {
  const { port1, port2 } = new MessageChannel();
  port1.onmessage = f;
  port2.postMessage("");
}

import type { Phone } from "../phone.ts";
import { inTime } from "./adapter.ts";
import { el } from "./element.ts";
import { showAddress } from "./layers/browser.ts";
import type { Layer } from "./layers/layers.ts";
import { openShopWindow } from "./layers/shopWindow.ts";
import { type Part, text, unanswered } from "./plugin.ts";

/** What every shell does for the page itself, whatever app runs in it. */
export const platform = (phone: Phone) => {
  const windows = new Map<number, Layer>();
  return {
    Platform: {
      start() {
        for (const left of windows.values()) left.close();
        return phone.device;
      },
      hideSplash: () => phone.endSplash(),
      toast: ([message]) => showToast(phone, message),
      network: () => ({ isNetworkConnected: phone.online }),
      request: ([request]) => askAdapter(request),
      openWindow([id, address], more) {
        windows.set(id, openShopWindow(phone, address, more));
        return unanswered;
      },
      closeWindow: ([id]) => windows.get(id)?.close(),
      openAddress: ([address]) => showAddress(phone, address),
      send: ([action]) => {
        if (action === "onExitApp") phone.bringForward("native");
      },
      log: ([level, message]) => (level === "error" ? console.error(message) : console.debug(message)),
    },
  } satisfies Part;

  /** "/adapters/ZelvoService/ZelvoService_getListProduct", with the request record in the form parameter. */
  async function askAdapter({ path, params, timeout }: { path: string; params: string; timeout: number }) {
    if (!phone.online) throw { errorCode: "UNRESPONSIVE_HOST", errorMsg: "No connection" };
    const [body] = JSON.parse(params);
    try {
      const answer = phone.bank.ask(functionOf(path), { body }, phone.customer);
      return { return: await inTime(phone, timeout, answer) };
    } catch (problem) {
      throw { errorCode: "UNEXPECTED_ERROR", errorMsg: text(problem) };
    }
  }
};

/** "/adapters/ZelvoService/ZelvoService_getListProduct" asks for "getListProduct". */
export const functionOf = (path: unknown): string => text(path).replace(/^.*\/[^/_]*_/, "");

export function showToast({ screen, later }: Phone, message: string): void {
  const toast = el("p", { class: "toast", role: "status" }, message);
  screen.append(toast);
  later(2500, () => toast.remove());
}

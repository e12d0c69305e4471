import type { Phone } from "../phone.ts";
import { withTimeout } from "./adapter.ts";
import { el } from "./element.ts";
import { openBrowser } from "./layers/browser.ts";
import type { Layer } from "./layers/layers.ts";
import { openShopWindow } from "./layers/shopWindow.ts";
import { asText, type ShellPart, unanswered } from "./plugin.ts";

/** Makes native's actions for the start, the log, the network and browser windows, which every page needs. */
export const makePlatformActions = (phone: Phone) => {
  const windows = new Map<number, Layer>();
  return {
    Platform: {
      start() {
        for (const openWindow of windows.values()) openWindow.close();
        return phone.device;
      },
      hideSplash: () => phone.endSplash(),
      toast: ([message]) => showToast(phone, message),
      network: () => ({ isNetworkConnected: phone.online }),
      request: ([request]) => askAdapter(request),
      openWindow([id, address], onEvent) {
        windows.set(id, openShopWindow(phone, address, onEvent));
        return unanswered;
      },
      closeWindow: ([id]) => windows.get(id)?.close(),
      openAddress: ([address]) => openBrowser(phone, address),
      send: ([action]) => {
        if (action === "onExitApp") phone.bringForward("native");
      },
      log: ([level, message]) => (level === "error" ? console.error(message) : console.debug(message)),
    },
  } satisfies ShellPart;

  /** Sends the bank a request whose path names the function: see `readBankFunction`. `params` is a list in JSON with the request. */
  async function askAdapter({ path, params, timeout }: { path: string; params: string; timeout: number }) {
    if (!phone.online) throw { errorCode: "UNRESPONSIVE_HOST", errorMsg: "No connection" };
    const [body] = JSON.parse(params);
    try {
      const answer = phone.bank.ask(readBankFunction(path), { body }, phone.customer);
      return { return: await withTimeout(phone, timeout, answer) };
    } catch (problem) {
      throw { errorCode: "UNEXPECTED_ERROR", errorMsg: asText(problem) };
    }
  }
};

/** Returns the function of the bank in a path: "getListProduct" for "/adapters/ZelvoService/ZelvoService_getListProduct". */
export const readBankFunction = (path: unknown): string => asText(path).replace(/^.*\/[^/_]*_/, "");

/** Shows a short message at the bottom of the phone for 2.5 seconds. */
export function showToast({ screen, later }: Phone, message: string): void {
  const toast = el("p", { class: "toast", role: "status" }, message);
  screen.append(toast);
  later(2500, () => toast.remove());
}

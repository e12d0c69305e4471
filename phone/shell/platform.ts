import type { PlatformCalls } from "../../src/platform/messages.ts";
import type { Phone } from "../phone.ts";
import { el } from "./element.ts";
import type { MakePlugins } from "./plugin.ts";
import { record, text } from "./plugin.ts";

/** What every shell does for the page itself, whatever app runs in it. */
export const platform: MakePlugins = (phone) => {
  const actions: Record<keyof PlatformCalls, (args: unknown[]) => unknown> = {
    start: () => phone.device,
    hideSplash: () => phone.endSplash(),
    toast: ([message]) => showToast(phone, text(message)),
    network: () => ({ isNetworkConnected: phone.online }),
    request: ([request]) => askAdapter(record(request)),
    send: ([action]) => {
      if (action === "onExitApp") phone.bringForward("native");
    },
    log: ([level, message]) => (level === "error" ? console.error(message) : console.debug(message)),
  };
  return { Platform: actions };

  /** "/adapters/ZelvoService/ZelvoService_getListProduct", with the request record in the form parameter. */
  async function askAdapter({ path, params }: Record<string, unknown>) {
    if (!phone.online) throw { errorCode: "UNRESPONSIVE_HOST", errorMsg: "No connection" };
    const procedure = text(path).split("/").at(-1) ?? "";
    const [body] = JSON.parse(text(params) || "[]");
    const envelope = { clientHeader: { function: procedure.slice(procedure.indexOf("_") + 1) }, body };
    try {
      return { return: await phone.bank.ask(envelope.clientHeader.function, envelope, phone.customer) };
    } catch (problem) {
      throw { errorCode: "UNEXPECTED_ERROR", errorMsg: text(problem) };
    }
  }
};

export function showToast({ screen, later }: Phone, message: string): void {
  const toast = el("p", { class: "toast", role: "status" }, message);
  screen.append(toast);
  later(2500, () => toast.remove());
}

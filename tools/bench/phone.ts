// Runs in a page of its own. The app has another one, and with it a process and a heap to itself, as in a phone's web view.
import { later, withoutPauses } from "../../phone/later.ts";
import { openPhone } from "../../phone/phone.ts";
import { signIn } from "../../phone/shell/home/login.ts";

export async function startPhone() {
  const place = document.createElement("div");
  document.body.replaceChildren(place);
  let pass = later;
  const phone = openPhone(place, { app: "/blank", allServices: true, later: (ms, run) => pass(ms, run) });
  const page = { navigator: {}, addEventListener() {}, NativeDoor: { postMessage: (_text: string) => {} } };
  phone.web.dispatchEvent(new CustomEvent("door", { detail: page }));
  const channel = new BroadcastChannel("native");
  channel.onmessage = ({ data }) => page.NativeDoor.postMessage(data);
  phone.send = (message) => channel.postMessage(JSON.stringify(message));
  // What native draws is no part of what is measured
  phone.refresh = () => {};

  return {
    ready: () => phone.ready,

    signIn() {
      const [customer] = phone.bank.customers;
      if (customer) signIn(phone, customer.userName, customer.password);
    },

    /** From now on the bank's lists are as long as that, and come at once. */
    makeListsLong(length: number): void {
      pass = withoutPauses(later);
      const { bank } = phone;
      const { ask } = bank;
      bank.ask = async (...question) => lengthened((await ask(...question)) as object, length);
    },

    /** Says yes to the question that the page asks. */
    async agree(): Promise<void> {
      while (phone.layers.length === 0) await new Promise((later) => setTimeout(later));
      phone.layers[0]?.close(true);
    },

    /** What lies over the page: nothing, when all went well. */
    said: () => phone.layers.map(({ element }) => element.textContent).join(" "),
  };
}

const LISTS: Record<string, string> = { notificationStickies: "id", coreAccounts: "accountNo" };

/** The same rows again and again, each under a number of its own. */
function lengthened(answer: object, length: number): object {
  const longer = Object.entries(answer).map(([name, value]) => {
    const id = LISTS[name];
    if (!id || !Array.isArray(value)) return [name, value];
    return [name, Array.from({ length }, (_, i) => ({ ...value[i % value.length], [id]: String(1_000_000 + i) }))];
  });
  return Object.fromEntries(longer);
}

// Runs in a page of its own, so that the app's page has a process and a heap to itself, as in a phone's web view.
import { later, skipShortDelays } from "../../phone/later.ts";
import { openPhone } from "../../phone/phone.ts";
import { signIn } from "../../phone/shell/home/login.ts";

/** Starts the stand-in phone for an app that runs in another page. */
export async function startPhone() {
  const place = document.createElement("div");
  document.body.replaceChildren(place);
  let pass = later;
  const phone = openPhone(place, { app: "/blank", allServices: true, later: (ms, run) => pass(ms, run) });
  const page = { navigator: {}, addEventListener() {}, NativeDoor: { postMessage: (_text: string) => {} } };
  phone.web.dispatchEvent(new CustomEvent("door", { detail: page }));
  const channel = new BroadcastChannel("native");
  channel.onmessage = ({ data }) => page.NativeDoor.postMessage(data);
  phone.sendToPage = (message) => channel.postMessage(JSON.stringify(message));
  // Native's own drawing isn't measured
  phone.refresh = () => {};

  return {
    ready: () => phone.ready,

    signIn() {
      const [customer] = phone.bank.customers;
      if (customer) signIn(phone, customer.userName, customer.password);
    },

    /** Makes the lists in `LISTS` so long in all further answers of the bank, which then come at once. */
    makeListsLong(length: number): void {
      pass = skipShortDelays(later);
      const { bank } = phone;
      const { ask } = bank;
      bank.ask = async (...question) => withLongLists((await ask(...question)) as object, length);
    },

    /** Waits until the app asks the customer something, and agrees. */
    async agree(): Promise<void> {
      while (phone.layers.length === 0) await new Promise((later) => setTimeout(later));
      phone.layers[0]?.close(true);
    },

    /** Returns the texts of all open dialogs. The text is empty if nothing has gone wrong. */
    dialogTexts: () => phone.layers.map(({ element }) => element.textContent).join(" "),
  };
}

/** The lists that can be made long, each with the field for a record's id. */
const LISTS: Record<string, string> = { notificationStickies: "id", coreAccounts: "accountNo" };

/** Repeats the records of an answer's lists up to this length, each with an id of its own. */
function withLongLists(answer: object, length: number): object {
  const longer = Object.entries(answer).map(([name, value]) => {
    const id = LISTS[name];
    if (!id || !Array.isArray(value)) return [name, value];
    return [name, Array.from({ length }, (_, i) => ({ ...value[i % value.length], [id]: String(1_000_000 + i) }))];
  });
  return Object.fromEntries(longer);
}

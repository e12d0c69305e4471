import type { Customer } from "../../bank/customers.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { makeTitleBar, openLayer } from "../layers/layers.ts";
import type { ShellPart } from "../plugin.ts";

const REMEMBERED = "phone.rememberedUser";

/** Makes native's actions for signing in and out. */
export const makeLoginActions = (phone: Phone) =>
  ({
    LoginPlugin: { show: () => openSignIn(phone) },
    ConfigPlugin: { rememberUser: () => phone.storage.getItem(REMEMBERED) ?? "" },
    CommonPlugin: { clearSession: () => undefined },
    AppPlugin: {
      logout: () => {
        signOut(phone);
        return "OK";
      },
    },
  }) satisfies ShellPart;

/** Signs the customer out on the phone and at the bank. Doesn't tell the page. */
export function signOut(phone: Phone): void {
  if (phone.customer) phone.bank.signOut(phone.customer);
  phone.customer = undefined;
  phone.unansweredCommits.clear();
  phone.refresh();
}

/** Signs a customer in on the phone and at the bank, and tells the page. Returns false for a wrong user name or password. */
export function signIn(phone: Phone, userName: string, password: string): boolean {
  const response = phone.bank.signIn(userName, password);
  if (!response) return false;
  phone.customer = phone.bank.customers.find((customer) => customer.userName === userName);
  if (phone.customer) phone.unread = phone.badge = phone.bank.countUnread(phone.customer);
  phone.storage.setItem(REMEMBERED, userName);
  phone.refresh();
  // The page never gets the password
  phone.callPage("userLoginPreSuccess", userName, "", JSON.stringify(response));
  return true;
}

/** Returns the customer who signed in last on this phone, or the bank's first customer if nobody has. */
export const findLastCustomer = ({ bank, storage }: Phone): Customer | undefined =>
  bank.customers.find(({ userName }) => userName === storage.getItem(REMEMBERED)) ?? bank.customers[0];

/** Opens native's sheet where a customer signs in. */
export function openSignIn(phone: Phone): void {
  const name = phone.say("Đăng nhập", "Sign in");
  const last = findLastCustomer(phone);
  const hintFor = (customer?: Customer) => `${phone.say("Mật khẩu để thử", "Password for the trial")}: ${customer?.password}`;

  openLayer(phone, { kind: "sheet", name }, (close) => {
    const password = el("input", { type: "password", name: "password", autocomplete: "off", "data-focus": true });
    const problem = el("p", { class: "problem", role: "alert" });
    const submit = (event: Event) => {
      event.preventDefault();
      const filled = new FormData(event.currentTarget as HTMLFormElement);
      if (signIn(phone, String(filled.get("customer")), password.value)) return close();
      problem.textContent = phone.say("Mật khẩu không đúng", "Wrong password");
      password.select();
    };
    const hint = el("p", { class: "hint" }, hintFor(last));
    const people = phone.bank.customers.map((customer) => {
      const { name, userName } = customer;
      const onchange = () => {
        hint.textContent = hintFor(customer);
      };
      return el(
        "label",
        { class: "person" },
        el("input", { type: "radio", name: "customer", value: userName, checked: customer === last, onchange }),
        el("span", {}, name, el("small", {}, userName)),
      );
    });
    return [
      makeTitleBar(phone, name, close),
      el(
        "form",
        { class: "form", onsubmit: submit },
        ...people,
        el("label", {}, phone.say("Mật khẩu", "Password"), password),
        hint,
        problem,
        el("button", { class: "main" }, name),
      ),
    ];
  });
}

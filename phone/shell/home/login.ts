import type { Customer } from "../../bank/customers.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { openLayer, titled } from "../layers/layers.ts";
import type { Part } from "../plugin.ts";

const REMEMBERED = "phone.rememberedUser";

export const login = (phone: Phone) =>
  ({
    LoginPlugin: { show: () => showSignIn(phone) },
    ConfigPlugin: { rememberUser: () => phone.storage.getItem(REMEMBERED) ?? "" },
    CommonPlugin: { clearSession: () => undefined },
    AppPlugin: {
      logout: () => {
        endSession(phone);
        return "OK";
      },
    },
  }) satisfies Part;

export function endSession(phone: Phone): void {
  if (phone.customer) phone.bank.signOut(phone.customer);
  phone.customer = undefined;
  phone.moving.clear();
  phone.refresh();
}

/** Gives false for a wrong name or password. */
export function signIn(phone: Phone, userName: string, password: string): boolean {
  const response = phone.bank.signIn(userName, password);
  if (!response) return false;
  phone.customer = phone.bank.customers.find((customer) => customer.userName === userName);
  if (phone.customer) phone.unread = phone.badge = phone.bank.unread(phone.customer);
  phone.storage.setItem(REMEMBERED, userName);
  phone.refresh();
  // The password stays with native
  phone.call("userLoginPreSuccess", userName, "", JSON.stringify(response));
  return true;
}

/** Whose name the phone remembers; the first one's as long as nobody has signed in. */
export const lastCustomer = ({ bank, storage }: Phone): Customer | undefined =>
  bank.customers.find(({ userName }) => userName === storage.getItem(REMEMBERED)) ?? bank.customers[0];

export function showSignIn(phone: Phone): void {
  const name = phone.say("Đăng nhập", "Sign in");
  const last = lastCustomer(phone);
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
      titled(phone, name, close),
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

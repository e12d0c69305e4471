/*
 * Checks a new password against the current one and against its repetition, then writes it
 * straight into the customer object that the caller passed in. Both failures use the same alert
 * line and leave the screen open with its input, so the customer can correct it.
 */
import type { Customer } from "../../bank/customers.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { makeTitleBar, openLayer } from "../layers/layers.ts";
import { showToast } from "../platform.ts";

/** Opens native's screen where the customer changes their sign-in password. */
export function openPasswordChange(phone: Phone, customer: Customer): void {
  const name = phone.say("Đổi mật khẩu", "Change password");
  // Each call makes a new element, since one element can't stand in three labels. `required` makes
  // the browser hold back the submit event while a field is empty.
  const field = () => el("input", { type: "password", autocomplete: "off", required: true });
  openLayer(phone, { kind: "screen", name }, (close) => {
    const [current, next, again] = [field(), field(), field()];
    const problem = el("p", { class: "problem", role: "alert" });
    const submit = (event: Event) => {
      // Without this the browser would submit the form itself and load the page anew.
      event.preventDefault();
      if (current.value !== customer.password) {
        problem.textContent = phone.say("Mật khẩu hiện tại không đúng", "The current password is wrong");
      } else if (next.value !== again.value) {
        problem.textContent = phone.say("Hai lần nhập mật khẩu mới không giống nhau", "The new passwords aren't the same");
      } else {
        // Whoever holds this same object sees the change, such as the sign-in sheet's password
        // hint if the object is one of the bank's customers.
        customer.password = next.value;
        close();
        showToast(phone, phone.say("Đã đổi mật khẩu", "Your password has been changed"));
      }
    };
    return [
      makeTitleBar(phone, name, close),
      el(
        "form",
        { class: "form", onsubmit: submit },
        el("label", {}, phone.say("Mật khẩu hiện tại", "Current password"), current),
        el("label", {}, phone.say("Mật khẩu mới", "New password"), next),
        el("label", {}, phone.say("Nhập lại mật khẩu mới", "New password again"), again),
        problem,
        el("button", { class: "main" }, name),
      ),
    ];
  });
}

import { isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { find } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";

/** Has every date field of the document pick its date natively. */
export function replaceDatePicker(): void {
  for (const field of document.querySelectorAll<HTMLInputElement>("input[type=date]")) {
    field.type = "text";
    field.readOnly = true;
    field.dataset.type = "date";
  }
  bindClick(find(document.querySelectorAll("input[data-type=date]:not(:disabled)")), (field) => {
    if (!(field instanceof HTMLInputElement) || field.dataset.disabled === "true") return;
    const choose = (date: string) => {
      field.value = date;
      field.dispatchEvent(new Event("change", { bubbles: true }));
    };
    pickDate(field.value, choose, field.dataset.maxdate);
  });
}

/** Native's date picker, dd/MM/yyyy. Nothing happens when the user cancels it. Only iOS knows a latest date. */
export function pickDate(now: string, done: (date: string) => void, max?: string): void {
  const chosen = (date: unknown) => {
    if (typeof date === "string" && date) done(date);
  };
  if (isIOS()) {
    const asked = { initDate: now, format: "dd/MM/yyyy", ...(max && { maxDate: max }) };
    callNative("AppPlugin", "showDatePicker", [asked], chosen);
  } else callNative("AppPlugin", "selectDate", [{ currentDateTime: now }], chosen);
}

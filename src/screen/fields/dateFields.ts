import { isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { find } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";

/** Makes all date fields of the document open native's date picker. */
export function useNativeDatePicker(): void {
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

/**
 * Opens native's date picker. `done` gets the date as dd/MM/yyyy, and doesn't run if the customer cancels. The latest date `max` works only
 * on an iPhone.
 */
export function pickDate(initial: string, done: (date: string) => void, max?: string): void {
  const chosen = (date: unknown) => {
    if (typeof date === "string" && date) done(date);
  };
  if (isIOS()) {
    const asked = { initDate: initial, format: "dd/MM/yyyy", ...(max && { maxDate: max }) };
    callNative("AppPlugin", "showDatePicker", [asked], chosen);
  } else callNative("AppPlugin", "selectDate", [{ currentDateTime: initial }], chosen);
}

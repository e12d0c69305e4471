import { isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { find } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";

/** Makes a tap on each `input[type=date]` open native's date picker. Choosing a date raises "change". Call it again for new fields. */
export function bindDateFields(): void {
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
    openDatePicker(field.value, choose, field.dataset.maxdate);
  });
}

/** Opens native's date picker, with dates as dd/MM/yyyy. `onPick` runs only if the customer picks one. `max` works only on an iPhone. */
export function openDatePicker(initial: string, onPick: (date: string) => void, max?: string): void {
  const answered = (date: unknown) => {
    if (typeof date === "string" && date) onPick(date);
  };
  if (isIOS()) {
    const options = { initDate: initial, format: "dd/MM/yyyy", ...(max && { maxDate: max }) };
    callNative("AppPlugin", "showDatePicker", [options], answered);
  } else callNative("AppPlugin", "selectDate", [{ currentDateTime: initial }], answered);
}

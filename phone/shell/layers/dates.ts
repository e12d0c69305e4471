import { formatDay } from "../../../src/core/dates.ts";
import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { openLayer } from "./layers.ts";

/** Makes native's actions that open a date picker. */
export const makeDateActions = (phone: Phone) =>
  ({
    AppPlugin: {
      selectDate: ([{ currentDateTime }]) => openDatePicker(phone, currentDateTime),
      showDatePicker: ([{ initDate, maxDate }]) => openDatePicker(phone, initDate, maxDate),
    },
  }) satisfies ShellPart;

/** Opens a calendar and returns the chosen day. Later days than `latest` can't be chosen. All days are texts like 31/12/2026. */
async function openDatePicker(phone: Phone, start: string, latest = ""): Promise<string> {
  const name = phone.say("Chọn ngày", "Choose a date");
  const chosen = parseDate(start);
  const end = parseDate(latest);
  let shown = chosen ?? new Date();

  const month = makeSelect(phone.say("Tháng", "Month"), listNumbers(1, 12));
  const year = makeSelect(phone.say("Năm", "Year"), listNumbers(shown.getFullYear() - 100, shown.getFullYear() + 30));
  const days = el("div", { class: "days" });

  const picker = openLayer<string>(phone, { kind: "card", name }, (close) => {
    const draw = () => {
      month.value = String(shown.getMonth() + 1);
      year.value = String(shown.getFullYear());
      days.replaceChildren(
        ...WEEKDAYS.map((day) => el("small", {}, day)),
        ...listNumbers(1, new Date(shown.getFullYear(), shown.getMonth() + 1, 0).getDate()).map((day) => {
          const date = new Date(shown.getFullYear(), shown.getMonth(), day);
          return el(
            "button",
            {
              "aria-label": formatDay(date),
              "aria-pressed": chosen ? formatDay(chosen) === formatDay(date) : undefined,
              disabled: end !== undefined && date > end,
              style: day === 1 ? `grid-column:${((date.getDay() + 6) % 7) + 1}` : undefined,
              onclick: () => close(formatDay(date)),
            },
            String(day),
          );
        }),
      );
    };
    const showChosenMonth = () => {
      shown = new Date(Number(year.value), Number(month.value) - 1, 1);
      draw();
    };
    month.addEventListener("change", showChosenMonth);
    year.addEventListener("change", showChosenMonth);
    draw();
    const leave = el("button", { class: "quiet", onclick: () => close() }, phone.say("Hủy", "Cancel"));
    return [el("h2", {}, name), el("div", { class: "month" }, month, year), days, el("div", { class: "buttons" }, leave)];
  });
  return (await picker.closed) ?? unanswered;
}

const WEEKDAYS = ["T2", "T3", "T4", "T5", "T6", "T7", "CN"];

const listNumbers = (from: number, to: number) => Array.from({ length: to - from + 1 }, (_, i) => from + i);

const makeSelect = (name: string, values: number[]) =>
  el("select", { "aria-label": name }, ...values.map((value) => el("option", {}, String(value))));

function parseDate(date: string): Date | undefined {
  const [day, month, year] = date.trim().split("/").map(Number);
  return day && month && year ? new Date(year, month - 1, day) : undefined;
}

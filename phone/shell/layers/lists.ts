import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { asText, type ShellPart } from "../plugin.ts";
import { makeTitleBar, openLayer } from "./layers.ts";

export interface ListItem {
  title?: unknown;
  desc?: unknown;
  icon?: unknown;
}

interface ListOptions {
  title: string;
  /** The hint in the search field. Without a hint the list has no search field. */
  search?: string;
  /** The text for an empty list. */
  empty: string;
}

/** Makes native's action that opens a list to choose from. */
export const makeListActions = (phone: Phone) =>
  ({
    AppPlugin: {
      showList: ([{ title, isSearchable, placeholder, emptyResultMessage, data }]) =>
        openList(phone, data, { title, search: isSearchable ? placeholder : undefined, empty: emptyResultMessage }),
    },
  }) satisfies ShellPart;

/** Opens native's list over the whole screen. Returns the chosen item, or undefined if the customer leaves. */
export function openList<T extends ListItem>(phone: Phone, items: T[], options: ListOptions): Promise<T | undefined> {
  return openLayer<T>(phone, { kind: "screen", name: options.title }, (close) => {
    const rows = items.map((item) =>
      el(
        "li",
        {},
        el(
          "button",
          { onclick: () => close(item) },
          item.icon ? el("img", { src: new URL(asText(item.icon), phone.web.src).href, alt: "" }) : undefined,
          el("span", {}, asText(item.title), item.desc ? el("small", {}, asText(item.desc)) : undefined),
        ),
      ),
    );
    const emptyText = el("p", { class: "empty", hidden: items.length > 0 }, options.empty);
    const filter = (event: Event) => {
      const words = withoutAccents((event.target as HTMLInputElement).value);
      for (const row of rows) row.hidden = !withoutAccents(row.textContent ?? "").includes(words);
      emptyText.hidden = rows.some((row) => !row.hidden);
    };
    const search = options.search
      ? el("input", { type: "search", placeholder: options.search, "aria-label": options.search, oninput: filter })
      : undefined;
    return [
      makeTitleBar(phone, options.title, close),
      ...(search ? [search] : []),
      el("ul", { class: "rows" }, ...rows),
      emptyText,
    ];
  }).closed;
}

/** Returns a text in lower case without accents, so that "dien luc" finds "Điện lực". */
const withoutAccents = (text: string) => text.trim().toLowerCase().replaceAll("đ", "d").normalize("NFD").replace(/\p{M}/gu, "");

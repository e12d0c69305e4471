import type { Phone } from "../../phone.ts";
import { el } from "../element.ts";
import { type Part, text } from "../plugin.ts";
import { openLayer, titled } from "./layers.ts";

export interface Item {
  title?: unknown;
  desc?: unknown;
  icon?: unknown;
}

interface ListLook {
  title: string;
  /** What the search field says; without it the list can't be searched. */
  search?: string;
  empty: string;
}

export const lists = (phone: Phone) =>
  ({
    AppPlugin: {
      showList: ([{ title, isSearchable, placeholder, emptyResultMessage, data }]) =>
        pickFrom(phone, data, { title, search: isSearchable ? placeholder : undefined, empty: emptyResultMessage }),
    },
  }) satisfies Part;

/** A native list over the whole screen. Gives the very item that was tapped, with all that the caller put into it. */
export function pickFrom<T extends Item>(phone: Phone, items: T[], look: ListLook): Promise<T | undefined> {
  return openLayer<T>(phone, { kind: "screen", name: look.title }, (close) => {
    const rows = items.map((item) =>
      el(
        "li",
        {},
        el(
          "button",
          { onclick: () => close(item) },
          item.icon ? el("img", { src: new URL(text(item.icon), phone.web.src).href, alt: "" }) : undefined,
          el("span", {}, text(item.title), item.desc ? el("small", {}, text(item.desc)) : undefined),
        ),
      ),
    );
    const nothing = el("p", { class: "empty", hidden: items.length > 0 }, look.empty);
    const filter = (event: Event) => {
      const words = plain((event.target as HTMLInputElement).value);
      for (const row of rows) row.hidden = !plain(row.textContent ?? "").includes(words);
      nothing.hidden = rows.some((row) => !row.hidden);
    };
    const search = look.search
      ? el("input", { type: "search", placeholder: look.search, "aria-label": look.search, oninput: filter })
      : undefined;
    return [titled(phone, look.title, close), ...(search ? [search] : []), el("ul", { class: "rows" }, ...rows), nothing];
  }).closed;
}

/** Found without accents too: "dien luc" finds "Điện lực". */
const plain = (words: string) => words.trim().toLowerCase().replaceAll("đ", "d").normalize("NFD").replace(/\p{M}/gu, "");

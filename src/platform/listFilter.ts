/**
 * Makes every search field filter the list on its page or in its box while the customer types. A row is found by its text, or by
 * `data-search` if it has that.
 */
export function startListFilter(): void {
  for (const event of ["input", "keyup"]) {
    document.addEventListener(event, ({ target }) => {
      if (target instanceof HTMLInputElement && target.matches('[data-type="search"]')) filterList(target);
    });
  }
}

function filterList(field: HTMLInputElement): void {
  const place = field.closest('.filter-box, [data-role="page"]');
  const wanted = searchForm(field.value.trim());
  for (const row of place?.querySelectorAll<HTMLElement>('[data-role="listview"] > li') ?? []) {
    row.hidden = !searchForm(row.dataset.search ?? row.textContent).includes(wanted);
  }
}

/** Returns a text in lower case without Vietnamese marks, so that "dien" finds "Điện". */
const searchForm = (text: string): string =>
  text.normalize("NFD").replace(/\p{M}/gu, "").replace(/\s+/g, " ").toLowerCase().replaceAll("đ", "d");

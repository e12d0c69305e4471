/**
 * While the user types into a search field, the list of its page or box shows only the rows that hold the text. A row may say in
 * `data-search` what it is found by.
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
  const wanted = plain(field.value.trim());
  for (const row of place?.querySelectorAll<HTMLElement>('[data-role="listview"] > li') ?? []) {
    row.hidden = !plain(row.dataset.search ?? row.textContent).includes(wanted);
  }
}

/** Without marks and capitals: "dien" finds "Điện". */
const plain = (text: string): string =>
  text.normalize("NFD").replace(/\p{M}/gu, "").replace(/\s+/g, " ").toLowerCase().replaceAll("đ", "d");

/** From now on, a text typed into a field with `data-type="search"` filters the list rows in the field's `.filter-box` or page. */
export function startListFilter(): void {
  for (const event of ["input", "keyup"]) {
    document.addEventListener(event, ({ target }) => {
      if (target instanceof HTMLInputElement && target.matches('[data-type="search"]')) filterList(target);
    });
  }
}

function filterList(field: HTMLInputElement): void {
  const place = field.closest('.filter-box, [data-role="page"]');
  const wanted = simplifyForSearch(field.value.trim());
  for (const row of place?.querySelectorAll<HTMLElement>('[data-role="listview"] > li') ?? []) {
    row.hidden = !simplifyForSearch(row.dataset.search ?? row.textContent).includes(wanted);
  }
}

/** Returns a text in lower case without Vietnamese marks, so that "dien" finds "Điện". */
const simplifyForSearch = (text: string): string =>
  text.normalize("NFD").replace(/\p{M}/gu, "").replace(/\s+/g, " ").toLowerCase().replaceAll("đ", "d");

/** Milliseconds that the job takes on the machine that the marks were set on, while nothing else runs there. */
const ALONE = 9;

/** How many times as long it takes here and now. Others may use the machine, and its speed then changes by the second. */
export function slowness(): number {
  const frame = document.createElement("iframe");
  frame.style.cssText = "position: fixed; inset: 0; opacity: 0";
  document.body.append(frame);
  const page = frame.contentDocument;
  const times = Array.from({ length: 9 }, () => (page ? timeOfJob(page) : Number.NaN));
  frame.remove();
  return (times.sort((a, b) => a - b)[4] ?? Number.NaN) / ALONE;
}

/** A little of what opening a page takes: markup, style and layout, out of reach of the app's own styles. */
function timeOfJob(page: Document): number {
  const began = performance.now();
  const list = page.createElement("div");
  list.innerHTML = Array.from({ length: 100 }, (_, i) => `<div><b>Dòng ${i}</b><span>${i * 7} đ</span></div>`).join("");
  page.body.append(list);
  list.getBoundingClientRect();
  list.remove();
  return performance.now() - began;
}

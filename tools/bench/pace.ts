/** Milliseconds that the job takes on the machine for which the targets were set, while nothing else runs there. */
const TARGET_TIME = 9;

/** Returns how many times slower this machine is now than the one for which the targets were set. Other work changes this by the second. */
export function measureSlowness(): number {
  const frame = document.createElement("iframe");
  frame.style.cssText = "position: fixed; inset: 0; opacity: 0";
  document.body.append(frame);
  const page = frame.contentDocument;
  const times = Array.from({ length: 9 }, () => (page ? timeJob(page) : Number.NaN));
  frame.remove();
  return (times.sort((a, b) => a - b)[4] ?? Number.NaN) / TARGET_TIME;
}

/** Returns the milliseconds of a small job like opening a page. `page` is a document without the app's styles. */
function timeJob(page: Document): number {
  const began = performance.now();
  const list = page.createElement("div");
  list.innerHTML = Array.from({ length: 100 }, (_, i) => `<div><b>Dòng ${i}</b><span>${i * 7} đ</span></div>`).join("");
  page.body.append(list);
  list.getBoundingClientRect();
  list.remove();
  return performance.now() - began;
}

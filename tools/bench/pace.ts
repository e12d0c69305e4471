/** Milliseconds that the job takes on the machine that the targets were set on, while nothing else runs there. */
const UNDISTURBED = 9;

/** Returns how many times slower this machine is now. Other work on it changes its speed by the second. */
export function slowness(): number {
  const frame = document.createElement("iframe");
  frame.style.cssText = "position: fixed; inset: 0; opacity: 0";
  document.body.append(frame);
  const page = frame.contentDocument;
  const times = Array.from({ length: 9 }, () => (page ? timeOfJob(page) : Number.NaN));
  frame.remove();
  return (times.sort((a, b) => a - b)[4] ?? Number.NaN) / UNDISTURBED;
}

/** Measures a small job like opening a page, with markup, style and layout, which the app's own styles don't reach. */
function timeOfJob(page: Document): number {
  const began = performance.now();
  const list = page.createElement("div");
  list.innerHTML = Array.from({ length: 100 }, (_, i) => `<div><b>Dòng ${i}</b><span>${i * 7} đ</span></div>`).join("");
  page.body.append(list);
  list.getBoundingClientRect();
  list.remove();
  return performance.now() - began;
}

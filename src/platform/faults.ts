import { logNative } from "./host.ts";

/**
 * Writes every uncaught fault into native's log, once. Only its type, its place in the code and the build are written, as its message may
 * quote what a customer has typed.
 */
export function startFaultReports(): void {
  const build = document.querySelector<HTMLMetaElement>('meta[name="build"]')?.content ?? "in development";
  const reported = new Set<string>();
  const report = (fault: unknown, place = "") => {
    const text = [fault instanceof Error ? fault.name : `a thrown ${typeof fault}`, ...stackLines(fault, place), build].join(
      "\n",
    );
    // A fault may repeat with every frame
    if (reported.has(text)) return;
    reported.add(text);
    logNative("error", text);
  };
  addEventListener("error", ({ error, filename, lineno, colno }) => report(error, `${filename}:${lineno}:${colno}`));
  addEventListener("unhandledrejection", ({ reason }) => report(reason));
}

/**
 * Returns up to ten lines of the fault's stack that name a file, or else `place`. They look like "at pay (https://.../pay-Bx1.js:1:20)", on
 * an iPhone like "pay@https://...".
 */
function stackLines(fault: unknown, place: string): string[] {
  const stack = fault instanceof Error ? (fault.stack ?? "").split("\n") : [];
  const places = stack.filter((line) => /^(?: +at |\S*@).*:\d+:\d+\)?$/.test(line));
  return places.length > 0 ? places.slice(0, 10).map((line) => line.trim()) : [place];
}

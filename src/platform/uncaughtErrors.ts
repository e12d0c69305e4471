import { logToNative } from "./host.ts";

/** From now on, writes each uncaught error into native's log once. Leaves out its message, which may quote what a customer has typed. */
export function logUncaughtErrors(): void {
  const build = document.querySelector<HTMLMetaElement>('meta[name="build"]')?.content ?? "in development";
  const reported = new Set<string>();
  const report = (error: unknown, place = "") => {
    const text = [error instanceof Error ? error.name : `a thrown ${typeof error}`, ...stackOf(error, place), build].join("\n");
    // An error may repeat with every frame
    if (reported.has(text)) return;
    reported.add(text);
    logToNative("error", text);
  };
  addEventListener("error", ({ error, filename, lineno, colno }) => report(error, `${filename}:${lineno}:${colno}`));
  addEventListener("unhandledrejection", ({ reason }) => report(reason));
}

/** Returns up to ten lines of the error's stack, or `place` if it has none. On an iPhone they look like "pay@https://.../pay.js:1:20". */
function stackOf(error: unknown, place: string): string[] {
  const stack = error instanceof Error ? (error.stack ?? "").split("\n") : [];
  const places = stack.filter((line) => /^(?: +at |\S*@).*:\d+:\d+\)?$/.test(line));
  return places.length > 0 ? places.slice(0, 10).map((line) => line.trim()) : [place];
}

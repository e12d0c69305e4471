import { logNative } from "./host.ts";

/**
 * Has native write down every fault that nothing caught: those on customers' phones would reach nobody otherwise. A fault's own
 * words may quote what a customer typed, so only its kind, its place and the build go out.
 */
export function startFaults(): void {
  const build = document.querySelector<HTMLMetaElement>('meta[name="build"]')?.content ?? "in development";
  const told = new Set<string>();
  const tell = (fault: unknown, place = "") => {
    const text = [fault instanceof Error ? fault.name : `a thrown ${typeof fault}`, ...placesOf(fault, place), build].join("\n");
    // One that comes with every frame says nothing new
    if (told.has(text)) return;
    told.add(text);
    logNative("error", text);
  };
  addEventListener("error", ({ error, filename, lineno, colno }) => tell(error, `${filename}:${lineno}:${colno}`));
  addEventListener("unhandledrejection", ({ reason }) => tell(reason));
}

/** The lines of the stack that name a file: "at pay (https://.../pay-Bx1.js:1:20)", or "pay@https://..." on an iPhone. */
function placesOf(fault: unknown, place: string): string[] {
  const stack = fault instanceof Error ? (fault.stack ?? "").split("\n") : [];
  const places = stack.filter((line) => /^(?: +at |\S*@).*:\d+:\d+\)?$/.test(line));
  return places.length > 0 ? places.slice(0, 10).map((line) => line.trim()) : [place];
}

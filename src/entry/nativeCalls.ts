import { callAndReportFaults } from "../core/names.ts";
import { isArray, isString } from "../core/values.ts";
import { noteMistake } from "../platform/door.ts";
import { assumeDialogsClosed } from "../screen/place/waiting.ts";
import { opensScreen } from "./onDemand.ts";

/**
 * Runs a call of native's. `data.function` names a published function, `data.params` has its arguments. All calls of native's come through
 * here.
 */
export function runNativeCall(received: { action: string; data: unknown }): void {
  if (received.action !== "ExecJSHandler") return;
  const call = received.data as { function?: unknown; params?: unknown } | null | undefined;
  if (!isString(call?.function)) return noteMistake("Native has called a function without its name");
  // The customer has just tapped on native's own screen, so no dialog can be open
  if (opensScreen(call.function)) assumeDialogsClosed();
  callAndReportFaults(call.function, argumentsOf(call.params));
}

function argumentsOf(params: unknown): unknown[] {
  if (params === undefined || params === null) return [];
  return (isArray(params) ? params : [params]).map(decodeParam);
}

/** Parses an argument that is a JSON text. A number stays a text if it would lose digits, as a long card id does. */
function decodeParam(param: unknown): unknown {
  // Only texts that may be JSON are parsed: trying a page's id would take a tenth of the time that it takes to open the page
  if (!isString(param) || !/^\s*["[{\dtfn-]/.test(param)) return param;
  try {
    const value: unknown = JSON.parse(param);
    return typeof value === "number" && String(value) !== param ? param : value;
  } catch {
    return param;
  }
}

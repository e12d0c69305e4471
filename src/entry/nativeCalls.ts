import { callByNameSafely } from "../core/names.ts";
import { isArray, isString } from "../core/values.ts";
import { logMistake } from "../platform/door.ts";
import { assumeDialogsClosed } from "../screen/place/waiting.ts";
import { opensScreen } from "./onDemand.ts";

/** Calls the published function `data.function` with `data.params` for native, if `action` is "ExecJSHandler". Logs an unknown name. */
export function runNativeCall(received: { action: string; data: unknown }): void {
  if (received.action !== "ExecJSHandler") return;
  const call = received.data as { function?: unknown; params?: unknown } | null | undefined;
  if (!isString(call?.function)) return logMistake("Native has called a function without its name");
  // The customer has just tapped on native's own screen, so no dialog can be open
  if (opensScreen(call.function)) assumeDialogsClosed();
  callByNameSafely(call.function, argumentsOf(call.params));
}

function argumentsOf(params: unknown): unknown[] {
  if (params === undefined || params === null) return [];
  return (isArray(params) ? params : [params]).map(decodeParam);
}

/** Parses an argument that is a JSON text. A number stays a text if it would lose digits, as a long card id does. */
function decodeParam(param: unknown): unknown {
  // Only texts that may be JSON are parsed, as an attempt takes long
  if (!isString(param) || !/^\s*["[{\dtfn-]/.test(param)) return param;
  try {
    const value: unknown = JSON.parse(param);
    return typeof value === "number" && String(value) !== param ? param : value;
  } catch {
    return param;
  }
}

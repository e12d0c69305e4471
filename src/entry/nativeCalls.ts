import { callOrNote } from "../core/names.ts";
import { isArray, isString } from "../core/values.ts";
import { noteMistake } from "../platform/door.ts";
import { assumeDialogsClosed } from "../screen/place/waiting.ts";
import { opensScreen } from "./onDemand.ts";

/** The one entry through which native calls into the page: `function` names a published function, `params` its arguments. */
export function takeNativeCall(received: { action: string; data: unknown }): void {
  if (received.action !== "ExecJSHandler") return;
  const call = received.data as { function?: unknown; params?: unknown } | null | undefined;
  if (!isString(call?.function)) return noteMistake("Native has called a function without its name");
  // It follows a tap on native's own screen: whoever made it has no dialog before them
  if (opensScreen(call.function)) assumeDialogsClosed();
  callOrNote(call.function, argumentsOf(call.params));
}

function argumentsOf(params: unknown): unknown[] {
  if (params === undefined || params === null) return [];
  return (isArray(params) ? params : [params]).map(decoded);
}

/** JSON texts arrive decoded; a number only when it writes back as the same text, so that a long card id keeps its digits. */
function decoded(param: unknown): unknown {
  // Trying the id of a page would cost as much as a tenth of showing it
  if (!isString(param) || !/^\s*["[{\dtfn-]/.test(param)) return param;
  try {
    const value: unknown = JSON.parse(param);
    return typeof value === "number" && String(value) !== param ? param : value;
  } catch {
    return param;
  }
}

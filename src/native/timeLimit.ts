import { callNative } from "../platform/host.ts";
import type { ActionName, Args, PluginName } from "../platform/messages.ts";

const DEFAULT_TIMEOUT = 1000;

/** Calls an action of native's. `done` runs once, with the answer, or with `otherwise` after a failure or `timeLimit` (1000) ms. */
export function askWithTimeLimit<P extends PluginName, A extends ActionName<P>>(
  plugin: P,
  action: A,
  args: Args<P, A>,
  otherwise: unknown,
  done: (answer: unknown) => void,
  timeLimit = DEFAULT_TIMEOUT,
): void {
  let isOver = false;
  const once = (answer: unknown) => {
    if (isOver) return;
    isOver = true;
    clearTimeout(timer);
    done(answer);
  };
  const timer = setTimeout(once, timeLimit, otherwise);
  callNative(plugin, action, args, once, () => once(otherwise));
}

import { callNative } from "../platform/host.ts";
import type { ActionName, Args, PluginName } from "../platform/messages.ts";

const A_MOMENT = 1000;

/**
 * Asks native for something that a screen can't wait for. Whatever native does, the answer comes once: without native's own,
 * after a failure or a moment's silence, it is `otherwise`.
 */
export function askInTime<P extends PluginName, A extends ActionName<P>>(
  plugin: P,
  action: A,
  args: Args<P, A>,
  otherwise: unknown,
  done: (answer: unknown) => void,
  patience = A_MOMENT,
): void {
  let isOver = false;
  const once = (answer: unknown) => {
    if (isOver) return;
    isOver = true;
    clearTimeout(silence);
    done(answer);
  };
  const silence = setTimeout(once, patience, otherwise);
  callNative(plugin, action, args, once, () => once(otherwise));
}

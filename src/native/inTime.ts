import { callNative } from "../platform/host.ts";

const A_MOMENT = 1000;

/**
 * Asks native for something that a screen can't wait for. Whatever native does, the answer comes once: without native's own,
 * after a failure or a moment's silence, it is `otherwise`.
 */
export function askInTime(
  plugin: string,
  action: string,
  args: unknown[],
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

import type { ActionName, Args, NativeActions, NativeAnswer, PluginName } from "../../src/platform/messages.ts";

/**
 * An action of native's. It returns its answer, or a promise of it, and throws a failure. One that answers several times, as the
 * keyboard does, calls `more` for each answer and returns `unanswered`.
 */
type Action<P extends PluginName, A extends ActionName<P>> = NativeActions[P][A] extends { again: true }
  ? (args: Args<P, A>, more: (value: NativeAnswer<P, A>) => void) => typeof unanswered
  : (args: Args<P, A>) => [NativeAnswer<P, A>] extends [undefined] ? unknown : NativeAnswer<P, A> | Promise<NativeAnswer<P, A>>;

/** All actions that the page can call, by plugin. */
export type Shell = { [P in PluginName]: { [A in ActionName<P>]: Action<P, A> } };

/** All actions as a call finds them: by any name, with unchecked arguments. */
export type Plugins = Record<string, Record<string, (args: unknown[], more: (value: unknown) => void) => unknown> | undefined>;

/** The actions that one file of the shell provides. A plugin's actions may come from several files. */
export type ShellPart = { [P in PluginName]?: Partial<Shell[P]> };

/**
 * A promise that never resolves, for a call that gets no answer. Native says nothing when the customer leaves a picker without a
 * choice.
 */
export const unanswered = new Promise<never>(() => {});

/** Returns the value if it is a record, else an empty one. */
export const asRecord = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === "object" ? (value as Record<string, unknown>) : {};

/** Returns the value as a text, which is empty for `undefined` and `null`. */
export const asText = (value: unknown): string => (value === undefined || value === null ? "" : String(value));

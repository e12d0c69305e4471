import type { ActionAnswer, ActionName, Args, NativeActions, PluginName } from "../../src/platform/messages.ts";

/**
 * An action of native's. It returns its answer, or a promise of it, and fails by throwing. An action that can answer several times, as
 * the keyboard's does, calls `sendAnswer` for each answer and returns `unanswered`.
 */
type Action<P extends PluginName, A extends ActionName<P>> = NativeActions[P][A] extends { again: true }
  ? (args: Args<P, A>, sendAnswer: (value: ActionAnswer<P, A>) => void) => typeof unanswered
  : (args: Args<P, A>) => [ActionAnswer<P, A>] extends [undefined] ? unknown : ActionAnswer<P, A> | Promise<ActionAnswer<P, A>>;

/** All actions that the page can call, by plugin. */
export type Shell = { [P in PluginName]: { [A in ActionName<P>]: Action<P, A> } };

/** All actions by plugin and name, for calls with unchecked names and arguments. */
export type Plugins = Record<
  string,
  Record<string, (args: unknown[], sendAnswer: (value: unknown) => void) => unknown> | undefined
>;

/** The actions that one file makes. A plugin's actions may come from several files. */
export type ShellPart = { [P in PluginName]?: Partial<Shell[P]> };

/** A promise that never resolves, for a call without an answer. Native doesn't answer when the customer leaves a picker, for example. */
export const unanswered = new Promise<never>(() => {});

/** Returns the value if it is a record, else an empty one. */
export const asRecord = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === "object" ? (value as Record<string, unknown>) : {};

/** Returns the value as a text. `undefined` and `null` become an empty text. */
export const asText = (value: unknown): string => (value === undefined || value === null ? "" : String(value));

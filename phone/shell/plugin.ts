import type { ActionName, Args, NativeActions, NativeAnswer, PluginName } from "../../src/platform/messages.ts";

/**
 * An action gives its answer back, or a promise of it; a failure is thrown. What answers more than once (the keyboard, the
 * OTP screen) calls `more` for each answer and then gives `unanswered`.
 */
type Action<P extends PluginName, A extends ActionName<P>> = NativeActions[P][A] extends { again: true }
  ? (args: Args<P, A>, more: (value: NativeAnswer<P, A>) => void) => typeof unanswered
  : (args: Args<P, A>) => [NativeAnswer<P, A>] extends [undefined] ? unknown : NativeAnswer<P, A> | Promise<NativeAnswer<P, A>>;

/** Every action that the page calls. */
export type Shell = { [P in PluginName]: { [A in ActionName<P>]: Action<P, A> } };

/** The same as a call from the page finds them: by names that may be any. */
export type Plugins = Record<string, Record<string, (args: unknown[], more: (value: unknown) => void) => unknown> | undefined>;

/** What one file of the shell serves. The actions of one plugin may come from several files. */
export type Part = { [P in PluginName]?: Partial<Shell[P]> };

/** For whoever left a picker without a choice: native then says nothing at all. */
export const unanswered = new Promise<never>(() => {});

/** The one record that most actions take. */
export const record = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === "object" ? (value as Record<string, unknown>) : {};

export const text = (value: unknown): string => (value === undefined || value === null ? "" : String(value));

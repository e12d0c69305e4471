import type { Phone } from "../phone.ts";

/**
 * An action gives its answer back, or a promise of it; a failure is thrown. What answers more than once (the keyboard, the
 * OTP screen) calls `more` for each answer and then gives `unanswered`.
 */
export type Action = (args: unknown[], more: (value?: unknown) => void) => unknown;

/** Plugins by name, each with its actions by name. */
export type Plugins = Record<string, Record<string, Action>>;

/** Every file of the shell makes the plugins, or the actions of one, for the phone that it is given. */
export type MakePlugins = (phone: Phone) => Plugins;

/** For whoever left a picker without a choice: native then says nothing at all. */
export const unanswered = new Promise<never>(() => {});

/** The one record that most actions take. */
export const record = (value: unknown): Record<string, unknown> =>
  value !== null && typeof value === "object" ? (value as Record<string, unknown>) : {};

export const text = (value: unknown): string => (value === undefined || value === null ? "" : String(value));

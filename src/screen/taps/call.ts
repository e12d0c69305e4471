/** A call as markup names it: a published function and plain arguments. */
export interface Call {
  name: string;
  args: unknown[];
}

/**
 * Reads `home.open`, `open(2, 'U', true)` or `open(this)`, where `this` is the tapped element. Anything else is no call: the
 * text is only read, never run.
 */
export function parseCall(text: string, tapped?: Element): Call | undefined {
  const [, name, args = ""] = CALL.exec(text) ?? [];
  if (name) return { name, args: Array.from(args.matchAll(ARGUMENT), ([word]) => readArgument(word, tapped)) };
}

const NAME = /[A-Za-z_$][\w$]*(?:\.[A-Za-z_$][\w$]*)*/.source;
const ONE_ARGUMENT = /(?:-?\d+(?:\.\d+)?|'[^'\\]*'|"[^"\\]*"|true|false|null|this)/.source;
const ARGUMENT = new RegExp(ONE_ARGUMENT, "g");
const CALL = new RegExp(`^\\s*(${NAME})\\s*(?:\\(\\s*(${ONE_ARGUMENT}(?:\\s*,\\s*${ONE_ARGUMENT})*)?\\s*\\)\\s*;?\\s*)?$`);

const WORDS: Record<string, unknown> = { true: true, false: false, null: null };

function readArgument(word: string, tapped?: Element): unknown {
  if (word === "this") return tapped;
  if (word in WORDS) return WORDS[word];
  return /^['"]/.test(word) ? word.slice(1, -1) : Number(word);
}

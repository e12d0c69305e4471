/** A call written in HTML: the name of a published function, and its arguments. */
export interface Call {
  name: string;
  args: unknown[];
}

/**
 * Reads a call from an `fn-click` attribute: `home.open`, `open(2, 'U', true)` or `open(this)`, where `this` is the tapped element. Returns
 * undefined for anything else. The text is never run as code.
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

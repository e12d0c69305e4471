/** Parses an `fn-click`, such as `loadHome` or `open(2, 'U', this)`, where `this` means `tapped`. Returns undefined for any other text. */
export function parseCall(text: string, tapped?: Element): { name: string; args: unknown[] } | undefined {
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

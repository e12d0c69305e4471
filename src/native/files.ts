/** Paths are named without their extension everywhere else; a path that has one keeps it. */
const withExtension = (path: string, extension: string): string => (/\.\w+$/.test(path) ? path : path + extension);

/** Milliseconds after which a file counts as missing. */
const PATIENCE = 30_000;

/** Fetches a view file or a fragment of one. Exactly one of the two callbacks runs. */
export function loadHtml(
  path: string,
  ok: (text: string, path: string) => void,
  fail?: (path: string) => void,
  before?: () => void,
): void {
  before?.();
  read(withExtension(path, ".html")).then(
    (text) => ok(text, path),
    (error) => {
      console.error(error);
      fail?.(path);
    },
  );
}

/** Fetches a script as text. It is not run. */
export function loadScript(path: string, ok: (text: string) => void, fail?: (error: unknown) => void): void {
  read(withExtension(path, ".js")).then(ok, (error) => {
    console.error(error);
    fail?.(error);
  });
}

export async function loadJson<T>(path: string): Promise<T> {
  return JSON.parse(await read(withExtension(path, ".json")));
}

/** Blocks the phone until the file is there: only for files named inside a text. */
export function loadHtmlSync(path: string): string {
  const request = new XMLHttpRequest();
  request.open("GET", withExtension(path, ".html"), false);
  request.send();
  if (request.status >= 400) throw new Error(`${path}: ${request.status}`);
  return request.responseText;
}

async function read(path: string): Promise<string> {
  const waiting = new AbortController();
  const timer = setTimeout(() => waiting.abort(), PATIENCE);
  try {
    const response = await fetch(path, { signal: waiting.signal });
    if (!response.ok) throw new Error(`${path}: ${response.status}`);
    return await response.text();
  } finally {
    clearTimeout(timer);
  }
}

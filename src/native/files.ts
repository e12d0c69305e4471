/** Paths are named without their extension everywhere else; a path that has one keeps it. */
const withExtension = (path: string, extension: string): string => (/\.\w+$/.test(path) ? path : path + extension);

/** Milliseconds after which a file counts as missing. */
const PATIENCE = 30_000;

let views = new Map<string, string>();

/** Fetches all view files in one. From then on nobody who opens a service waits for its file. */
export async function fetchViews(): Promise<void> {
  const all = await loadJson<Record<string, string>>("views").catch(() => ({}));
  views = new Map(Object.entries(all));
}

/** Fetches a view file or a fragment of one. Exactly one of the two callbacks runs. */
export function loadHtml(path: string, ok: (text: string, path: string) => void, fail?: (path: string) => void): void {
  const file = withExtension(path, ".html");
  const here = views.get(file);
  (here === undefined ? read(file, asText) : Promise.resolve(here)).then(
    (text) => ok(text, path),
    (error) => {
      console.error(error);
      fail?.(path);
    },
  );
}

export const loadJson = <T>(path: string): Promise<T> => read(withExtension(path, ".json"), (response) => response.json());

/** Blocks the phone until the file is there: only for files named inside a text. */
export function loadHtmlSync(path: string): string {
  const request = new XMLHttpRequest();
  request.open("GET", withExtension(path, ".html"), false);
  request.send();
  if (request.status >= 400) throw new Error(`${path}: ${request.status}`);
  return request.responseText;
}

const asText = (response: Response): Promise<string> => response.text();

async function read<T>(path: string, take: (response: Response) => Promise<T>): Promise<T> {
  const waiting = new AbortController();
  const timer = setTimeout(() => waiting.abort(), PATIENCE);
  try {
    const response = await fetch(path, { signal: waiting.signal });
    if (!response.ok) throw new Error(`${path}: ${response.status}`);
    return await take(response);
  } finally {
    clearTimeout(timer);
  }
}

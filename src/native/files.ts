/** Adds the extension to a path that has none. */
const withExtension = (path: string, extension: string): string => (/\.\w+$/.test(path) ? path : path + extension);

/** In ms: after this time a file counts as missing. */
const FETCH_TIMEOUT = 30_000;

let views = new Map<string, string>();

/** Preloads all view files in one request, for `loadHtml`. If that fails, `loadHtml` loads each when it is needed. */
export async function preloadViews(): Promise<void> {
  const all = await loadJson<Record<string, string>>("views").catch(() => ({}));
  views = new Map(Object.entries(all));
}

/** Loads an HTML file of the app, such as "pages/pop-up", and passes its text to `done`. If that fails, `failed` runs instead. */
export function loadHtml(path: string, done: (text: string, path: string) => void, failed?: (path: string) => void): void {
  const file = withExtension(path, ".html");
  const here = views.get(file);
  (here === undefined ? fetchFile(file, asText) : Promise.resolve(here)).then(
    (text) => done(text, path),
    (error) => {
      console.error(error);
      failed?.(path);
    },
  );
}

/** Loads a JSON file of the app. Rejects when it is missing. */
export const loadJson = <T>(path: string): Promise<T> => fetchFile(withExtension(path, ".json"), (response) => response.json());

/** Returns the text of an HTML file, and blocks the page while it loads. Throws if it is missing. Only for `{{file://…}}` in texts. */
export function loadHtmlSync(path: string): string {
  const request = new XMLHttpRequest();
  request.open("GET", withExtension(path, ".html"), false);
  request.send();
  if (request.status >= 400) throw new Error(`${path}: ${request.status}`);
  return request.responseText;
}

const asText = (response: Response): Promise<string> => response.text();

async function fetchFile<T>(path: string, take: (response: Response) => Promise<T>): Promise<T> {
  const waiting = new AbortController();
  const timer = setTimeout(() => waiting.abort(), FETCH_TIMEOUT);
  try {
    const response = await fetch(path, { signal: waiting.signal });
    if (!response.ok) throw new Error(`${path}: ${response.status}`);
    return await take(response);
  } finally {
    clearTimeout(timer);
  }
}

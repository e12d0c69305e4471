import { isObject, isString, toArrayObject } from "../core/values.ts";

// In the page a photo is its Base64 text without a prefix, as the bank takes it.

/**
 * Reads the photos from an answer of native's: a text, a list of texts, or a record with the text in `data`. Returns [] if the customer has
 * taken none.
 */
export function readPhotos(reply: unknown): string[] {
  return toArrayObject(reply as never)
    .map((one: unknown) => (isObject(one) ? one.data : one))
    .filter(isString)
    .map((text) => text.replace(/^data:[^,]*,|\s+/g, ""))
    .filter(Boolean);
}

/** Returns the address that shows a photo in an `img` element. */
export const photoUrl = (photo: string): string => `data:image/jpeg;base64,${photo}`;

/**
 * Reads a photo that native has stored in a file. The answer names the file in `uri`. Returns undefined if it names none, and rejects if
 * the file can't be read.
 */
export async function readPhotoFile(reply: unknown): Promise<string | undefined> {
  const { uri, width, height } = isObject(reply) ? reply : {};
  if (!isString(uri) || !uri) return undefined;
  const image = new Image();
  await new Promise((loaded, failed) => {
    image.onload = loaded;
    image.onerror = failed;
    // The next photo may have the same file name
    image.src = uri.startsWith("data:") ? uri : `${uri}?${Date.now()}`;
  });
  const canvas = document.createElement("canvas");
  canvas.width = Number(width) || image.naturalWidth;
  canvas.height = Number(height) || image.naturalHeight;
  canvas.getContext("2d")?.drawImage(image, 0, 0, canvas.width, canvas.height);
  return readPhotos(canvas.toDataURL("image/jpeg"))[0];
}

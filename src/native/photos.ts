import { isObject, isString, toArrayObject } from "../core/values.ts";

// Within the page a photo is its bare Base64 text, as the back end takes it.

/**
 * The photos of a reply of native's: it gives one text, a list of them, or a record with the text in `data`; nothing when the
 * customer has taken none.
 */
export function readPhotos(reply: unknown): string[] {
  return toArrayObject(reply as never)
    .map((one: unknown) => (isObject(one) ? one.data : one))
    .filter(isString)
    .map((text) => text.replace(/^data:[^,]*,|\s+/g, ""))
    .filter(Boolean);
}

/** The address that shows a photo in an image. */
export const photoSource = (photo: string): string => `data:image/jpeg;base64,${photo}`;

/** Reads a photo that native has left in a file: the reply names it in `uri`, with its `width` and `height`. */
export async function readPhotoFile(reply: unknown): Promise<string | undefined> {
  const { uri, width, height } = isObject(reply) ? reply : {};
  if (!isString(uri) || !uri) return undefined;
  const image = new Image();
  await new Promise((loaded, failed) => {
    image.onload = loaded;
    image.onerror = failed;
    // The next photo may come under the same name
    image.src = uri.startsWith("data:") ? uri : `${uri}?${Date.now()}`;
  });
  const canvas = document.createElement("canvas");
  canvas.width = Number(width) || image.naturalWidth;
  canvas.height = Number(height) || image.naturalHeight;
  canvas.getContext("2d")?.drawImage(image, 0, 0, canvas.width, canvas.height);
  return readPhotos(canvas.toDataURL("image/jpeg"))[0];
}

import { isObject, isString, toArray } from "../core/values.ts";

// In the page a photo is its Base64 text without a prefix, as the bank takes it.

/** Returns the photos in the answer of native's camera or album, each as Base64 text without a prefix. Returns [] if there are none. */
export function readPhotos(answer: unknown): string[] {
  return toArray(answer as never)
    .map((one: unknown) => (isObject(one) ? one.data : one))
    .filter(isString)
    .map((text) => text.replace(/^data:[^,]*,|\s+/g, ""))
    .filter(Boolean);
}

/** Returns the address that shows a photo in an `img` element. */
export const photoUrl = (photo: string): string => `data:image/jpeg;base64,${photo}`;

/** Reads the photo file that native's answer names in `uri`, if any, as Base64 text without a prefix. Rejects if it can't be read. */
export async function readPhotoFile(answer: unknown): Promise<string | undefined> {
  const { uri, width, height } = isObject(answer) ? answer : {};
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

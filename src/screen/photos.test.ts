import { expect, test } from "vitest";
import { readPhotoFile, readPhotos } from "../native/photos.ts";
import { photoList, photoProblem, showPhoto } from "./photos.ts";

const DOT = "R0lGODlhAQABAIAAAAAAAP///yH5BAEAAAAALAAAAAABAAEAAAIBRAA7";

test("photos are read from a text, a list or a record of native's", () => {
  const replies = ["abc=", ["abc", "", "d\ne"], { data: "abc", uri: "file:///x.jpg" }, "data:image/jpeg;base64,abc"];
  expect(replies.map(readPhotos)).toEqual([["abc="], ["abc", "de"], ["abc"], ["abc"]]);
  expect([undefined, null, "", [], {}, { nil: "true" }, { data: "" }].flatMap(readPhotos)).toEqual([]);
});

test("a photo in a file is read in the size that native gives", async () => {
  const photo = await readPhotoFile({ uri: `data:image/gif;base64,${DOT}`, width: "30", height: 20 });
  const image = new Image();
  image.src = `data:image/jpeg;base64,${photo}`;
  await image.decode();
  expect([image.width, image.height]).toEqual([30, 20]);
  expect(await readPhotoFile({ uri: "" })).toBeUndefined();
});

test("photos are added to the list and removed one by one; a single photo replaces the one before", () => {
  document.body.innerHTML = '<ul class="list-img"></ul><button class="photo"><img src="camera.svg" alt=""></button>';
  const [ul, place] = [...document.body.children] as [HTMLElement, HTMLElement];
  const list = photoList(ul);
  list.add(["a", "b"]);
  list.add(["c"]);
  ul.querySelector<HTMLElement>('[aria-label="Xóa ảnh 2"]')?.click();
  expect(list.get()).toEqual(["a", "c"]);
  expect(ul.querySelectorAll("img")).toHaveLength(2);
  list.set([]);
  expect([ul.hidden, photoList(ul).get()]).toEqual([true, []]);
  for (const photo of ["a", DOT]) showPhoto(place, photo);
  expect(place.querySelector("img")?.src).toContain(DOT);
});

test.each([
  [{}, undefined],
  [{ number: "2", kilobytes: "6" }, undefined],
  [{ number: "1", kilobytes: "5" }, "Quý khách chỉ được tối đa 1 ảnh"],
  [{ kilobytes: "5" }, "Dung lượng ảnh vượt quá dung lượng quy định (5 KB)"],
])("two photos with 5.998 KB in all are accepted or refused by the limits %o", (limits, problem) => {
  expect(photoProblem(["a".repeat(3000), "b".repeat(5000)], limits)).toBe(problem);
});

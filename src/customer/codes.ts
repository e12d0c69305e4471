import { ownValue } from "../core/values.ts";
import { say } from "../texts/texts.ts";

type Words = [vi: string, en: string];

/** Returns a function that turns the bank's codes into texts in the customer's language. A code without `words` gives `otherwise`. */
export const makeCodeTranslator =
  (words: Record<string, Words>, otherwise: Words = ["", ""]) =>
  (code: unknown): string =>
    say(...(ownValue(words, code) ?? otherwise));

/** Returns the name of a kind of identity document by the bank's code. */
export const documentKindText = makeCodeTranslator(
  {
    1: ["CMND/Căn cước công dân", "ID card"],
    2: ["Hộ Chiếu", "Passport"],
    3: ["Giấy phép đăng ký kinh doanh", "Business registration certificate"],
    4: ["Chứng minh thư quân đội", "Army ID"],
  },
  ["Kiểu định danh khác", "Another document"],
);

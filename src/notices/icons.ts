import { ownValue } from "../core/values.ts";
import type { Notice } from "./functions.ts";

const FOLDER = "ic/icon_alert/";

const BY_PRODUCT: Record<string, string> = {
  CT: "chuyen-tien.png",
  NT: "nap-tien.png",
  RT: "rut-tien.png",
  TOPUP: "nap-dien-thoai.png",
  PAYMENT: "thanh-toan.png",
  YCT: "yeu-cau-chuyen-tien.png",
};
const BY_CATEGORY: Record<string, string> = { S: "he-thong.png", U: "ca-nhan.png" };

/** Returns the file name of the app's own picture for a kind of notice. */
function defaultPicture({ productCategoryCode, nsType, productCode }: Notice): string {
  if (productCategoryCode === "TOPUP" && productCode === "VETCTOPUP") return "thanh-toan.png";
  return ownValue(BY_PRODUCT, productCategoryCode) ?? ownValue(BY_CATEGORY, nsType) ?? "khac.png";
}

/** Returns the address of a notice's picture. If the bank names none, that is the app's own picture for this kind of notice. */
export function noticePictureAddress(notice: Notice): string {
  const name = notice.icon || defaultPicture(notice);
  return name.startsWith("https://") ? name : FOLDER + name;
}

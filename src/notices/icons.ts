import { entryOf } from "../core/values.ts";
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

/** The picture of a notice by what it is about. */
function iconOf({ productCategoryCode, nsType, productCode }: Notice): string {
  if (productCategoryCode === "TOPUP" && productCode === "VETCTOPUP") return "thanh-toan.png";
  return entryOf(BY_PRODUCT, productCategoryCode) ?? entryOf(BY_CATEGORY, nsType) ?? "khac.png";
}

/** The address of the picture that a notice brings along, or of the one that fits it. */
export function pictureOf(notice: Notice): string {
  const name = notice.icon || iconOf(notice);
  return name.startsWith("https://") ? name : FOLDER + name;
}

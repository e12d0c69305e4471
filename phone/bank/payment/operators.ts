import type { Operator } from "../../../src/payment/billers/flats/functions.ts";
import type { RequestContext } from "../context.ts";

const makeOperator = (productCode: string, name: string, details: Operator): Operator => ({
  productCode,
  merchantSiteName: name,
  merchantSiteId: `SITE-${productCode}`,
  searchColumn: "CUSTOMER_CODE",
  icon: "ic/building.svg",
  addFavourite: "Y",
  ...details,
});

/** Returns the operators of blocks of flats, to whom service charges are paid. */
export function makeOperators({ say }: RequestContext): Operator[] {
  const searchLabel = say("Nhập mã căn hộ", "Enter the flat's code");
  const note = say("Phí gửi xe thu vào <b>ngày 5</b>.", "Parking is charged on <b>the 5th</b>.");
  return [
    makeOperator("CCHL", "Chung cư Hoa Lan", {
      appUIType: "HL",
      paymentName: say("Chọn theo kỳ", "Choose by period"),
      searchLabel,
    }),
    makeOperator("CCSM", "Tòa nhà Sao Mai", { paymentName: say("Chọn từng hóa đơn", "Choose each bill"), note, searchLabel }),
    // The same operator has another site
    makeOperator("CCSM", "Tòa nhà Sao Hôm", { merchantSiteId: "SITE-CCSM-2", searchLabel }),
    makeOperator("CCBD", "", { isLeaf: "N", merchantName: "Khu đô thị Bằng Lăng", keyboardType: 2, searchLabel }),
  ];
}

import { tryRoads } from "../../phone/roads.ts";

tryRoads([
  {
    service: "Gửi tiết kiệm",
    async toConfirmation({ tap, type, see }) {
      await type("#createSavingsPages_amount", "5000000");
      await tap("#createSavingsPages_condition");
      await tap("Tiếp tục");
      await see("Kỳ lĩnh lãi");
    },
    confirm: "#createSavingsPages2_tiepTuc",
    receipt: "Chúc mừng Quý khách mở tiết kiệm thành công",
    parties: ["Ví Pennivo 0912345678"],
    debit: 5_000_000,
  },
  {
    platform: "iOS",
    service: "Tất toán",
    async toConfirmation({ tap, see }) {
      await tap("060012345678");
      await tap("Tiếp tục");
      await see("Ngày tất toán trước hạn");
    },
    sharesWay: true,
    confirm: "#detailRedeemPage2_tiepTuc",
    receipt: "Quý khách tất toán trước hạn thành công",
    parties: ["060012345678"],
    // With the interest of twenty days
    debit: -50_005_479,
  },
  {
    service: "Tích luỹ",
    async toConfirmation({ tap, type, see }) {
      await tap("060077001122");
      await type("#addSvaingTopUpPage_amount", "2000000");
      await tap("Tiếp tục");
      await see("Dưới 93 ngày");
    },
    sharesWay: true,
    confirm: "#addSvaingTopUpConfirmPage_tiepTuc",
    receipt: "Chúc mừng Quý khách gửi tiền thành công",
    parties: ["060077001122", "Ví Pennivo 0912345678"],
    debit: 2_000_000,
  },
]);

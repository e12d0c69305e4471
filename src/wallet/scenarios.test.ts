import { testOrders, testPayments } from "../../phone/scenarios.ts";

testPayments([
  {
    service: "Nạp game",
    async goToConfirmation({ tap, type, see }) {
      await tap("Rồng Lửa");
      await type("#initGamePurcharse_gameAccount", "rong");
      await tap("50,000 đ");
      await see("49,000");
      await tap("#initGamePurcharse_pay");
    },
    confirmButton: "#confirmGamePurcharse_continue",
    receipt: "Thanh toán thành công",
    parties: ["Rồng Lửa", "rong", "Ví Pennivo 0912345678"],
    debit: 49_000,
  },
  {
    platform: "iOS",
    service: "Mua mã thẻ",
    async goToConfirmation({ tap }) {
      await tap("Vương Quốc Mây");
      await tap("20,000 đ");
      await tap("#initGamePurcharse_pay");
    },
    sharesFirstSteps: true,
    confirmButton: "#confirmGamePurcharse_continue",
    receipt: /Mua mã thẻ thành công.*Số thẻ/,
    parties: ["Vương Quốc Mây", "Ví Pennivo 0912345678"],
    debit: 20_000,
  },
  {
    service: "Tặng quà",
    async goToConfirmation({ tap, type }) {
      await type("#giftChooseUserPage_phone", "0987654321");
      await tap("#giftChooseUserPage_add");
      await tap("#giftChooseUserPage_continue");
      await tap("100,000");
      await tap("#giftChooseMoneyPage_continue");
      await tap("#giftChooseImagePage_send");
    },
    confirmButton: "#giftChooseConfirmPage_continue",
    receipt: "Lì xì Tết thành công",
    parties: ["0987654321", "Ví Pennivo 0912345678"],
    debit: 102_200,
  },
  {
    service: "Khuyến mại",
    async goToConfirmation({ tap }) {
      await tap("Mua sắm online");
      await tap("Nhà sách Hoa Sen");
      await tap("Trả bằng ví: HS-2042");
    },
    confirmButton: "#merchantOnlineConfirmPage_xacNhan",
    // The text is on the shop's page, which lies over the receipt
    receipt: "Thanh toán thành công",
    parties: ["Nhà sách Hoa Sen", "HS-2042", "Ví Pennivo 0912345678"],
    debit: 65_000,
  },
]);

testOrders([
  {
    service: "Bồi thường trễ chuyến",
    orderFunction: "updatePTIFlightClaim",
    async goToConfirmation({ tap, type }) {
      await type("#insurrancePage1_contract", "pti000124");
      await tap("Tiếp tục");
      for (const document of ["Thẻ lên máy bay *", "Giấy xác nhận trễ chuyến *"]) {
        await tap(document);
        await tap("Thẻ lên máy bay");
      }
    },
    confirmButton: "#insurrancePage2_continue",
    receipt: "đã được ghi nhận",
  },
]);

import { testPayments } from "../../../../phone/scenarios.ts";

testPayments([
  {
    service: "Chung cư",
    async goToConfirmation({ tap, type }) {
      await tap("Chọn nhà cung cấp");
      await tap("Tòa nhà Sao Mai");
      await type("[maxlength='30']", "B7");
      await tap("Tra cứu");
      await tap("Tiếp tục");
    },
    confirmButton: "Thanh toán",
    receipt: "Thanh toán thành công",
    parties: ["Tòa nhà Sao Mai", "B7", "Ví Pennivo 0912345678"],
    // A reduction is subtracted
    debit: 1_202_200,
  },
]);

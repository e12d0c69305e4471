import { testPayments } from "../../../../phone/scenarios.ts";

testPayments([
  {
    service: "Công ty xổ số",
    async goToConfirmation({ tap, type }) {
      await tap("Chọn nhà cung cấp");
      await tap("Xổ số Kiến thiết Rạch Giá");
      await type("Số tiền muốn nộp (đ)", "3000000");
      await type("Lời nhắn", "Đại lý 12");
      await tap("Tiếp tục");
    },
    confirmButton: "Thanh toán",
    receipt: "Thanh toán thành công",
    parties: ["Xổ số Kiến thiết Rạch Giá", "007012345678", "Ví Pennivo 0912345678"],
    debit: 3_002_200,
  },
  {
    service: "Điểm bán vé số",
    async goToConfirmation({ tap, type }) {
      await type("[maxlength='30']", "10234");
      await tap("Tra cứu");
      await type("Số tiền", "500000");
      await type("Nội dung", "Nộp tiền vé");
      await tap("Tiếp tục");
    },
    sharesFirstSteps: true,
    confirmButton: "Thanh toán",
    receipt: "Thanh toán thành công",
    parties: ["Xổ số Tự chọn Thăng Long", "10234", "Ví Pennivo 0912345678"],
    debit: 502_200,
  },
]);

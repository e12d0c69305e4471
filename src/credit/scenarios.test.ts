import { testOrders, testPayments } from "../../phone/scenarios.ts";

const LOAN = "Số hợp đồng LD2609500123";

testPayments([
  {
    service: "Vay cầm cố",
    async goToConfirmation({ tap, see }) {
      await tap("060012345901");
      await tap("Tiếp tục");
      await tap("Mục đích sử dụng tiền vay");
      await tap("Học tập");
      await tap("#loanBankPage_dieukhoan");
      await see("Tổng cộng");
    },
    confirmButton: "#loanBankPage_tieptuc",
    receipt: "đã mở khoản vay thành công",
    parties: ["Ví Pennivo 0912345678"],
    debit: -108_000_000,
  },
  {
    platform: "iOS",
    service: "Trả nợ vay",
    async goToConfirmation({ tap, type, see }) {
      await tap(LOAN);
      await type("#payDetailLoanPage_amount", "3000000");
      await tap("Tiếp tục");
      await see("Chi tiết trả nợ khoản vay");
    },
    confirmButton: "#payDetailLoanPage_confirm_tieptuc",
    receipt: "đã trả nợ khoản vay thành công",
    parties: ["LD2609500123", "Ví Pennivo 0912345678"],
    debit: 3_000_000,
  },
  {
    service: "Trả nợ vay",
    async goToConfirmation({ tap, type, see }) {
      await tap("Số hợp đồng 0600OD0088");
      await see("khả dụng 12,480,000");
      await type("#detailOverDraft_tranfer_amountToPay", "4000000");
    },
    confirmButton: "#detailOverDraft_tranfer_tiepTuc",
    // The tests skip hours, so the page may be a day ahead of the bank
    question: /ghi nhận vào ngày tiếp theo/,
    receipt: "đã trả nợ khoản vay thành công",
    parties: ["0600OD0088", "0912345678"],
    debit: 4_000_000,
  },
  {
    service: "Rút thấu chi",
    async goToConfirmation({ tap, type }) {
      await tap("Số tài khoản vay 0600OD0088");
      await type("#detailOverDraft_withdraw_amountToPay", "5000000");
    },
    confirmButton: "#detailOverDraft_withdraw_tiepTuc",
    receipt: "đã thực hiện giao dịch thành công",
    parties: ["0600OD0088"],
    debit: -5_000_000,
  },
  {
    allServices: true,
    service: "Trả thấu chi hóa đơn",
    async goToConfirmation({ tap, type }) {
      await tap("Số tài khoản thấu chi 0600EV0031");
      await type("#chitietThauChiDienNuocPay_amountToPay", "1000000");
    },
    confirmButton: "#chitietThauChiDienNuocPay_tiepTuc",
    receipt: "đã trả nợ thấu chi thành công",
    parties: ["0600EV0031", "Ví Pennivo 0912345678"],
    debit: 1_000_000,
  },
]);

testOrders([
  {
    allServices: true,
    service: "Mở thấu chi hóa đơn",
    orderFunction: "od_register",
    async goToConfirmation({ tap }) {
      await tap("Chi nhánh Chọn chi nhánh/PGD");
      await tap("Chi nhánh Cầu Giấy");
    },
    confirmButton: "#thauchitiendienpage1_tiepTuc",
    receipt: "yêu cầu thấu chi thành công",
  },
]);

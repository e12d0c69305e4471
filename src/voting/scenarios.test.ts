import { testOrders, testPayments } from "../../phone/scenarios.ts";

testPayments([
  {
    allServices: true,
    service: "Bình chọn",
    async goToConfirmation({ tap, type }) {
      await tap("Người đẹp Sông Hồng");
      await tap("Bình chọn Vũ Mai Phương");
      await tap("#candidateDetailPage_submit");
      await type("#c_voteNumber1", "1500");
    },
    confirmButton: "#voteDetailPage_predict",
    question: /ủng hộ 2[.,]000/,
    needsNoCode: true,
    receipt: "Dự đoán thành công",
    debit: 2000,
  },
]);

testOrders([
  {
    platform: "iOS",
    allServices: true,
    service: "Bình chọn",
    orderFunction: "competitionVote3",
    async goToConfirmation({ tap }) {
      await tap("Đội tuyển yêu thích");
      await tap("Bình chọn Việt Nam");
    },
    confirmButton: "#candidateDetailPage_submit",
    receipt: "thành công",
  },
]);

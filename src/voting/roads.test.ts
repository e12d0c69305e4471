import { tryOrders, tryRoads } from "../../phone/roads.ts";

tryRoads([
  {
    allServices: true,
    service: "Bình chọn",
    async toConfirmation({ tap, type }) {
      await tap("Người đẹp Sông Hồng");
      await tap("Bình chọn Vũ Mai Phương");
      await tap("#candidateDetailPage_submit");
      await type("#c_voteNumber1", "1500");
    },
    confirm: "#voteDetailPage_predict",
    question: /ủng hộ 2[.,]000/,
    withoutCode: true,
    receipt: "Dự đoán thành công",
    debit: 2000,
  },
]);

tryOrders([
  {
    platform: "iOS",
    allServices: true,
    service: "Bình chọn",
    orders: "competitionVote3",
    async toConfirmation({ tap }) {
      await tap("Đội tuyển yêu thích");
      await tap("Bình chọn Việt Nam");
    },
    confirm: "#candidateDetailPage_submit",
    receipt: "thành công",
  },
]);

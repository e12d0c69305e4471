import { NEWS } from "../../phone/bank/notices/news.ts";
import { testOrders } from "../../phone/scenarios.ts";

testOrders([
  {
    service: "Thông báo",
    orderFunction: "giveThanks4Gift",
    goToConfirmation: ({ tap }) => tap(NEWS.gift.title[0]),
    confirmButton: "Cảm ơn",
    receipt: "lời cám ơn đến Trần Quốc Bảo thành công",
  },
]);

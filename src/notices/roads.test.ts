import { NEWS } from "../../phone/bank/notices/news.ts";
import { tryOrders } from "../../phone/roads.ts";

tryOrders([
  {
    service: "Thông báo",
    orders: "giveThanks4Gift",
    toConfirmation: ({ tap }) => tap(NEWS.gift.title[0]),
    confirm: "Cảm ơn",
    receipt: "lời cám ơn đến Trần Quốc Bảo thành công",
  },
]);

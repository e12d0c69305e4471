import { say } from "../../texts/texts.ts";
import type { BillOverdraftApplication } from "./functions.ts";

/** Returns the kinds of bills for which the customer can apply for an overdraft. `successText` tells them that they have applied. */
export const billKinds = (): { label: string; serviceType: BillOverdraftApplication["serviceType"]; successText: string }[] => [
  {
    label: say("Điện và nước", "Electricity and water"),
    serviceType: "ALL",
    successText: say("Chúc mừng Quý khách tạo yêu cầu thấu chi thành công", "Your request for an overdraft has been sent"),
  },
  {
    label: say("Điện", "Electricity"),
    serviceType: "ELECTRIC",
    successText: say(
      "CHÚC MỪNG QUÝ KHÁCH TẠO YÊU CẦU THẤU CHI TIỀN ĐIỆN THÀNH CÔNG",
      "Your request for an overdraft for electricity has been sent",
    ),
  },
  {
    label: say("Nước", "Water"),
    serviceType: "WATER",
    successText: say(
      "CHÚC MỪNG QUÝ KHÁCH TẠO YÊU CẦU THẤU CHI TIỀN NƯỚC THÀNH CÔNG",
      "Your request for an overdraft for water has been sent",
    ),
  },
];

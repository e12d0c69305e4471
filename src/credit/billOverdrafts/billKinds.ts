import { say } from "../../texts/texts.ts";
import type { BillOverdraftApplication } from "./functions.ts";

/** Returns the kinds of bills that an overdraft can pay. `done` is the title of the receipt after the application. */
export const billKinds = (): { label: string; serviceType: BillOverdraftApplication["serviceType"]; done: string }[] => [
  {
    label: say("Điện và nước", "Electricity and water"),
    serviceType: "ALL",
    done: say("Chúc mừng Quý khách tạo yêu cầu thấu chi thành công", "Your request for an overdraft has been sent"),
  },
  {
    label: say("Điện", "Electricity"),
    serviceType: "ELECTRIC",
    done: say(
      "CHÚC MỪNG QUÝ KHÁCH TẠO YÊU CẦU THẤU CHI TIỀN ĐIỆN THÀNH CÔNG",
      "Your request for an overdraft for electricity has been sent",
    ),
  },
  {
    label: say("Nước", "Water"),
    serviceType: "WATER",
    done: say(
      "CHÚC MỪNG QUÝ KHÁCH TẠO YÊU CẦU THẤU CHI TIỀN NƯỚC THÀNH CÔNG",
      "Your request for an overdraft for water has been sent",
    ),
  },
];

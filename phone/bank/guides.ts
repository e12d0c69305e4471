import type { GuidePage } from "../../src/guide/guide.ts";
import { checkFields } from "./checks.ts";
import type { Handlers, RequestContext } from "./context.ts";
import { makeSvg } from "./pictures.ts";

/** The bank's function for the guide to a service. Most services have the guide on how to pay. */
export const guides: Handlers<"getUserGuide"> = {
  getUserGuide({ type, categoryCode }, context) {
    checkFields(context, { type: type === "CATEGORY" });
    return { userGuides: (GUIDES[categoryCode] ?? howToPay)(context.say) };
  },
};

type Say = RequestContext["say"];

const howToPay = (say: Say): GuidePage[] => [
  {
    name: say("Hướng dẫn thanh toán", "How to pay"),
    type: "TX",
    value: say(
      "<b>1.</b> Chọn nhà cung cấp và nhập mã.<br><b>2.</b> Bấm Tra cứu và chọn hóa đơn.<br><b>3.</b> Xác nhận bằng mã OTP.",
      "<b>1.</b> Choose the provider and enter your code.<br><b>2.</b> Look up and choose the bills.<br><b>3.</b> Confirm with the OTP.",
    ),
  },
  { name: say("Nhà cung cấp", "Providers"), type: "IM", value: "ic/guide.svg" },
];

const GUIDES: Record<string, ((say: Say) => GuidePage[]) | undefined> = {
  D_AUTHEN_TRANSACTION: (say) => [
    {
      name: say("Xác thực giao dịch", "Confirming payments"),
      type: "TX",
      value: say(
        "<p>Chọn cách nhận mã OTP và số tiền mà từ đó Moravo hỏi mã.</p><ul><li>Giao dịch nhỏ hơn không cần mã.</li><li>Từ 5,000,000 đ trở lên luôn cần mã gửi qua SMS.</li></ul>",
        "<p>Choose how you get your OTP, and from which amount on Moravo asks for it.</p><ul><li>Smaller payments need no code.</li><li>From 5,000,000 d on it is always a text message.</li></ul>",
      ),
    },
  ],
  D_USER_GUIDE: (say) => [
    slide(say("Đăng nhập", "Sign in"), "#0069cc"),
    slide(say("Chọn dịch vụ", "Choose a service"), "#0b7a4b"),
    slide(say("Xác nhận", "Confirm"), "#8a5a00"),
  ],
};

function slide(name: string, colour: string): GuidePage {
  const phone = `<rect width="300" height="420" rx="20" fill="${colour}"/><rect x="90" y="60" width="120" height="230" rx="16" fill="#fff"/><rect x="105" y="85" width="90" height="60" rx="8" fill="${colour}" opacity=".3"/><rect x="105" y="240" width="90" height="26" rx="8" fill="${colour}"/>`;
  const words = `<text x="150" y="350" font-family="sans-serif" font-size="24" font-weight="700" text-anchor="middle" fill="#fff">${name}</text>`;
  return { name, type: "IM", value: makeSvg(phone + words, "0 0 300 420") };
}

import type { Handlers } from "./desk.ts";

export const guides: Handlers<"getUserGuide"> = {
  getUserGuide: (_, { say }) => ({
    userGuides: [
      {
        name: say("Hướng dẫn thanh toán", "How to pay"),
        type: "TX",
        value: say(
          "<b>1.</b> Chọn nhà cung cấp và nhập mã.<br><b>2.</b> Bấm Tra cứu và chọn hoá đơn.<br><b>3.</b> Xác nhận bằng mã OTP.",
          "<b>1.</b> Choose the provider and enter your code.<br><b>2.</b> Look up and choose the bills.<br><b>3.</b> Confirm with the OTP.",
        ),
      },
      { name: say("Nhà cung cấp", "Providers"), type: "IM", value: "ic/guide.svg" },
    ],
  }),
};

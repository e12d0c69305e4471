import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

const PAGE = "#sendOpinionPage";

test.each(["Android", "iOS"] as const)("feedback about a service is sent with its photos: %s", async (platform) => {
  const { phone, bank, tap, type, see, notSee, closeDialog, back, requestsTo } = await usePhone({ platform, signedIn: true });
  const add = async (...pictures: string[]) => {
    await tap("Thêm ảnh");
    for (const picture of pictures) await tap(picture);
    if (platform === "iOS") await tap("Xong");
  };
  await tap("Cài đặt");
  await tap("Góp ý");
  await tap("Gửi góp ý");
  await closeDialog("góp ý ko được để trống");
  await type(`${PAGE}_email`, "a@b.c");
  await tap("Gửi góp ý");
  await closeDialog("Email không hợp lệ");
  await type(`${PAGE}_email`, "a@b.vn");
  await tap("Chọn dịch vụ");
  await closeDialog("Nhóm dịch vụ không được để trống");
  await tap("Chọn nhóm dịch vụ");
  await notSee("Nội bộ");
  await tap("Vay và thấu chi");
  await tap("Chọn dịch vụ");
  await tap("Rút thấu chi");
  // Another group empties the service
  await tap("Chọn nhóm dịch vụ");
  await tap("Tiết kiệm");
  await see("Tiết kiệm Chọn dịch vụ Gõ phản hồi");
  await tap("Chọn dịch vụ");
  await tap("Tất toán");
  // The choice stays when the customer leaves the list without picking
  await tap("Chọn nhóm dịch vụ");
  await see("Danh sách nhóm dịch vụ");
  await back();
  await see("Chọn nhóm dịch vụ Tiết kiệm Chọn dịch vụ Tất toán");

  await type(`${PAGE}_meg`, "Bị trừ 1,5 triệu.\nGọi 09-12 hoặc an.le@moravo.vn");
  await add("Hóa đơn");
  await add("Chữ ký");
  await tap("Xóa ảnh 1");
  bank.answerNext("noConnection", "addFeedbackProcess");
  await tap("Gửi góp ý");
  await closeDialog("vẫn còn trên trang này");
  await tap("Gửi góp ý");
  await see("báo lỗi thành công");
  expect(requestsTo("addFeedbackProcess").slice(1)).toMatchObject([
    {
      header: { categoryCode: "D_SAVINGS_REDEEM", providerCode: "D_SAVINGS_REDEEM" },
      providerName: "Tất toán",
      email: "a@b.vn",
      phoneNumber: "0912345678",
      os: platform === "iOS" ? "IOS: 17.5" : "ANDROID: 14",
      imageType: platform === "iOS" ? "jpg" : "jpeg",
      feedBack: "Bị trừ 1,5 triệu.\nGọi 09-12 hoặc an.le@moravo.vn",
      appVersion: "4.8.0",
      fileUrl: [expect.stringMatching(/^\/9j\//)],
    },
  ]);
  await tap("Đóng và quay lại");
  await expect.poll(() => phone.front).toBe("native");
});

test("too many photos are refused, and the list of service groups is fetched again when the bank says so", async () => {
  const { phone, tap, closeDialog, requestsTo } = await usePhone();
  phone.storage.setItem("phone.config.FEED_BACK_CONFIG/MAX_NUMBER_IMAGE", "1");
  const lookAtGroups = async () => {
    await tap("Chọn nhóm dịch vụ");
    await tap("Tiết kiệm");
  };
  await tap("Cài đặt");
  await tap("Góp ý");
  for (const picture of ["Hóa đơn", "Chữ ký"]) {
    await tap("Thêm ảnh");
    await tap(picture);
  }
  await tap("Gửi góp ý");
  await closeDialog("tối đa 1 ảnh");
  expect(requestsTo("addFeedbackProcess")).toEqual([]);

  await lookAtGroups();
  await lookAtGroups();
  expect(requestsTo("getListProductCategoryByLevel")).toHaveLength(1);
  phone.storage.setItem("phone.config.RELOAD_DATA/autoPayment", "Y");
  await lookAtGroups();
  phone.storage.setItem("phone.config.SEND_OPINION/getProduct", "[object Object]");
  await lookAtGroups();
  expect(requestsTo("getListProductCategoryByLevel")).toHaveLength(3);
});

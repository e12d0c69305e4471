import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

const CONTRACT = "#insurrancePage1_contract";
const CONTINUE = "#insurrancePage2_continue";

test.each(["Android", "iOS"] as const)("a claim is sent with the last photo of each document: %s", async (platform) => {
  const { tap, type, see, notSee, closeDialog, back, requestsTo } = await usePhone({ platform, signedIn: true });
  await tap("Bồi thường trễ chuyến");
  await type(CONTRACT, " ");
  await tap("Tiếp tục");
  await closeDialog("Mã hợp đồng không được để trống");
  await type(CONTRACT, "pti<script");
  await tap("Tiếp tục");
  await closeDialog("Thông tin nhập không hợp lệ");
  await see("Nhập số hợp đồng");
  await type(CONTRACT, " pti000124 ");
  await tap("Tiếp tục");
  await see("Số hợp đồng bảo hiểm PTI000124");
  await notSee("Thông tin người mua");

  const photograph = async (document: string, picture: string) => {
    await tap(document);
    await tap(picture);
  };
  await photograph("Thẻ lên máy bay *", "Hóa đơn");
  await tap(CONTINUE);
  await closeDialog("chụp đủ số ảnh");
  await photograph("Thẻ lên máy bay *", "Thẻ lên máy bay");
  // Leaving the camera changes nothing
  await tap("Thẻ lên máy bay *");
  await back();
  await photograph("Giấy xác nhận trễ chuyến *", "Thẻ lên máy bay");
  await tap(CONTINUE);
  await see("Yêu cầu bồi thường cho hợp đồng bảo hiểm số PTI000124 của Quý khách đã được ghi nhận");
  const [sent] = requestsTo("updatePTIFlightClaim");
  const [pass, delay, bill] = sent?.requirement.map(({ value }) => value) ?? [];
  expect(pass).toMatch(/^\/9j\/[\w+/]+=*$/);
  expect([delay, bill]).toEqual([pass, undefined]);
  expect(sent).toMatchObject({ claimId: "CLAIM-PTI000124", header: { categoryCode: "D_INSURANCE_CLAIM" } });

  // A claim that needs no documents
  await tap("Đóng và quay lại");
  await tap("Bồi thường trễ chuyến");
  await type(CONTRACT, "PTI000120");
  await tap("Tiếp tục");
  await see("Số hợp đồng bảo hiểm PTI000120");
  await notSee("Ảnh chụp giấy tờ");
  await tap(CONTINUE);
  await see("số PTI000120 của Quý khách đã được ghi nhận");
});

import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

test("deposits are found by period and channel, and each says what a settlement today would bring", async () => {
  const { phone, bank, tap, see, notSee, refused, back, asked } = await usePhone({ signedIn: true });
  await tap("Sổ của tôi");
  await tap("5 tài khoản tiết kiệm gần nhất");
  await tap("Tất cả tài khoản tiết kiệm");
  await tap("Tất cả các kênh");
  await tap("Tại quầy giao dịch");
  await tap("Tra cứu");
  await see("Tại quầy giao dịch 060098761234");
  await notSee("060012345678");
  await tap("060098761234");
  // A product of which the bank doesn't say what it brings, opened where the app doesn't settle
  await see("Hình thức mở tài khoản tiết kiệm Tại quầy giao dịch");
  for (const unsaid of ["gốc và lãi tại ngày đáo hạn", "Hình thức đáo hạn", "nếu tất toán trước hạn"]) await notSee(unsaid);
  await back();

  await tap("Tại quầy giao dịch");
  await tap("Online");
  await notSee("060098761234");
  await tap("Tất cả tài khoản tiết kiệm");
  await tap("Trong vòng 01 tháng");
  await tap("Tra cứu");
  await see("Online 060012346355");
  await notSee("060012346022");
  // A deposit of which nothing is said has no page
  const { ask } = bank;
  bank.ask = async (fn, ...more) => (fn === "savViewSavingDetail" ? { resultCode: "0" } : ask(fn, ...more));
  await tap("060012346355");
  await refused("Kết nối tới dịch vụ gặp sự cố");
  bank.ask = ask;
  await tap("060012346355");
  await see("Kỳ hạn (tuần) 2");
  await see("Ngày tái tục");
  await back();

  await tap("Trong vòng 01 tháng");
  await tap("Trong vòng 01 tuần");
  await tap("Tra cứu");
  await see("Không có tài khoản tiết kiệm nào phù hợp.");
  expect(phone.layers).toHaveLength(0);
  bank.next("failure", "savQueryListAccountTD");
  await tap("Tra cứu");
  await refused("Yêu cầu không thực hiện được");
  await notSee("Không có tài khoản tiết kiệm nào phù hợp.");
  expect(asked("savQueryListAccountTD").at(-1)).toMatchObject({ requestType: "0", resultLimit: "0" });
});

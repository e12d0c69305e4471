/*
 * Takes a customer through registration on a simulated phone, and checks both what the form shows
 * and what the bank is sent. The first test meets the obstacles in turn: a missing number, a wrong
 * one, missing photos, terms not accepted and a deposit form that fails to open. The second checks
 * how the type of document changes the label and the characters that the number field keeps.
 */
import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

const PAGE = "#guiTKCoKyHanPage1";

// Both platforms are tried, as each has its own native plugin for photos.
test.each(["Android", "iOS"] as const)(
  "a customer of the wallet registers with the bank, and can open a deposit right away: %s",
  async (platform) => {
    const { phone, bank, tap, type, see, notSee, closeDialog, requestsTo } = await usePhone({ platform, allServices: true });
    await tap("Đăng nhập");
    await tap("Trần Quốc Bảo");
    await type("Mật khẩu", "1234");
    await tap("Đăng nhập");
    await tap("Gửi tiết kiệm");
    await tap("Đăng ký tại đây");

    const pictureOn = (image: string) => phone.web.contentDocument?.querySelector<HTMLImageElement>(image)?.src;

    // The number on record is only shown for its own type of document
    const number = () => phone.web.contentDocument?.querySelector<HTMLInputElement>(`${PAGE}_issuseNumber`)?.value;
    await see("Chi nhánh Hoàn Kiếm");
    expect(number()).toBe("001192654321");
    await type(`${PAGE}_loaidinhdanh`, "Hộ chiếu");
    await see("Nhập số hộ chiếu");
    await tap("Tiếp tục");
    await see("Quý khách vui lòng nhập số định danh");
    // A wrong number is reported before a missing field further down
    await type(`${PAGE}_issuseAddress`, "");
    await type(`${PAGE}_issuseNumber`, "B12&34567");
    await notSee("Quý khách vui lòng nhập số định danh");
    await tap("Tiếp tục");
    await closeDialog("sai định dạng số định danh");
    await type(`${PAGE}_issuseAddress`, "Hà Nội");
    await type(`${PAGE}_loaidinhdanh`, "Chứng minh nhân dân");
    expect(number()).toBe("001192654321");
    // The exclamation mark is dropped: the name is expected without it in the request below.
    await type(`${PAGE}_customerName`, "Trần Quốc Bảo!");
    // The dot and the comma become spaces in what is sent, while the slash stays.
    await type(`${PAGE}_address`, "P.302,12/5 Láng");

    const photos = ["CCCD (mặt trước)", "CCCD (mặt sau)", "Chữ ký"];
    // Each round presses Continue before adding a photo, so the messages must come in the order of
    // the frames. The fourth frame is optional and stays empty.
    for (const [i, missing] of ["mặt trước", "mặt sau", "chữ kí"].entries()) {
      await tap("Tiếp tục");
      await closeDialog(`Quý khách vui lòng tải ảnh ${i < 2 ? "định danh " : ""}${missing}`);
      await tap(`#guiTKCoKyHanPage_upload${i + 1}`);
      await tap(photos[i] ?? "");
      await expect.poll(() => pictureOn(`#guiTKCoKyHanPage_upload${i + 1} img`)).toMatch(/^data:/);
    }
    // Kept for the end, to compare the picture on the page with the Base64 text that was sent.
    const shown = pictureOn(`${PAGE}_cmt_sau`);
    await tap("Tiếp tục");
    await closeDialog("chưa đồng ý với điều khoản");
    await tap("#checkbox_for_guitk");
    // The deposit's form fails to open at first
    bank.answerNext("failure", "getListSourceAccountLink");
    await tap("Tiếp tục");
    await closeDialog("Quý khách đã đăng ký thành công");
    await closeDialog("Yêu cầu không thực hiện được");
    await tap("Tiếp tục");
    await see("Nhập số tiền gửi tiết kiệm");
    // Continue was pressed twice after the terms were ticked, yet there must be one registration
    // only.
    const [sent, ...more] = requestsTo("createCIFBank");
    expect(more).toEqual([]);
    expect(sent).toMatchObject({ customerName: "Trần Quốc Bảo", uniqueId: "1", addressCity: "Hà Nội", updateImage: true });
    expect(sent).toMatchObject({ addressLine: "P 302 12/5 Láng" });
    expect(sent).toMatchObject({ birthDate: "5/9/1992", dob: "05/09/1992", termConditionCreateCif: true });
    expect(sent).toMatchObject({ choosecmt_truoc: true, choosesign_2: false, customer: { customerName: "Trần Quốc Bảo" } });
    expect(requestsTo("getBranches")).toMatchObject([
      { uniqueValue: "001192654321", listProvince: sent?.listProvince, branches: [] },
    ]);
    expect(shown?.endsWith(String(sent?.encodedUniqueImageBack))).toBe(true);
    expect(sent).not.toHaveProperty("encodedSign2");
  },
);

// From B12.34, type 1 keeps digits only, type 2 letters and digits. Types 3 and 9 keep the dot
// too.
test.each([
  ["1", "Số chứng minh thư", "1234"],
  ["2", "Số hộ chiếu", "B1234"],
  ["3", "Giấy phép kinh doanh", "B12.34"],
  ["9", "Số chứng minh nhân dân", "B12.34"],
])("for a document of type %s the form asks for %s, and keeps %s of what is typed", async (uniqueId, label, kept) => {
  const { phone, bank, tap, type } = await usePhone({ signedIn: true, allServices: true });
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    const answer = (await ask(fn, ...more)) as { customer?: object };
    // Only this answer is changed: the customer isn't registered with the bank yet and has the
    // document type under test.
    return fn === "savCheckCIFExistence" ? { ...answer, cifExist: false, customer: { ...answer.customer, uniqueId } } : answer;
  };
  await tap("Gửi tiết kiệm");
  await tap("Đăng ký tại đây");
  await type(label, "B12.34");
  expect(phone.web.contentDocument?.querySelector<HTMLInputElement>(`${PAGE}_issuseNumber`)?.value).toBe(kept);
});

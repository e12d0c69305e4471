/*
 * Describes the payments and orders of the savings services as tables for two shared test helpers.
 * Each entry names a service, walks the app towards the confirming button with its own callback,
 * and gives the text expected as the receipt. Payments also state the parties and the amount that
 * is debited, orders the function that the bank is asked for.
 */
import { expect } from "vitest";
import { tryOrders, tryRoads } from "../../phone/roads.ts";

tryRoads([
  {
    service: "Gửi tiết kiệm",
    // The amount typed here is the one in `debit` below.
    async toConfirmation({ tap, type, see }) {
      await type("#createSavingsPages_amount", "5000000");
      await tap("#createSavingsPages_condition");
      await tap("Tiếp tục");
      await see("Kỳ lĩnh lãi");
    },
    confirm: "#createSavingsPages2_tiepTuc",
    receipt: "Chúc mừng Quý khách mở tiết kiệm thành công",
    parties: ["Ví Pennivo 0912345678"],
    debit: 5_000_000,
  },
  {
    platform: "iOS",
    service: "Tất toán",
    // The money comes in here, so `debit` is negative.
    async toConfirmation({ tap, see }) {
      await tap("060012345678");
      await tap("Tiếp tục");
      await see("Ngày tất toán trước hạn");
    },
    sharesWay: true,
    confirm: "#detailRedeemPage2_tiepTuc",
    receipt: "Quý khách tất toán trước hạn thành công",
    parties: ["060012345678", "100200300401"],
    // With the interest for twenty days
    debit: -50_005_479,
  },
  {
    service: "Tích lũy",
    async toConfirmation({ tap, type, see }) {
      await tap("060077001122");
      await type("#addSvaingTopUpPage_amount", "2000000");
      await tap("Tiếp tục");
      await see("Dưới 93 ngày");
    },
    sharesWay: true,
    confirm: "#addSvaingTopUpConfirmPage_tiepTuc",
    receipt: "Chúc mừng quý khách gửi tiền thành công",
    parties: ["060077001122", "Ví Pennivo 0912345678"],
    debit: 2_000_000,
  },
]);

tryOrders([
  {
    service: "Đổi kỳ nạp",
    orders: "savUpdateTransferPart",
    // This deposit has a regular transfer already, so the change of its amount must be chosen
    // first.
    async toConfirmation({ tap, type }) {
      await tap("060077001122");
      await tap("Thay đổi số tiền trích chuyển định kỳ");
      await type("#changeTopUpPage_partialAmount", "2000000");
    },
    confirm: "#changeTopUpPage_tiepTuc",
    receipt: "Thay đổi thông tin trích chuyển tự động thành công",
  },
  {
    service: "Đổi kỳ nạp",
    orders: "savUpdateTransferPart",
    // This deposit opens the form at once, and the receipt speaks of a registration instead of a
    // change.
    async toConfirmation({ tap, type, see }) {
      await tap("060077003344");
      await see("Thứ 6");
      await type("#changeTopUpPage_partialAmount", "300000");
    },
    confirm: "#changeTopUpPage_tiepTuc",
    receipt: "Đăng ký thông tin trích chuyển tự động thành công",
  },
  {
    platform: "iOS",
    service: "Đổi kỳ nạp",
    orders: "savUpdateTransferPart",
    // Cancels the transfer on the deposit whose amount is changed above, so no amount is typed.
    async toConfirmation({ tap }) {
      await tap("060077001122");
      await tap("Huỷ đăng ký trích chuyển");
    },
    confirm: "#changeTopUpPage_tiepTuc",
    receipt: "huỷ thông tin đăng ký trích chuyển tự động thành công",
  },
  {
    allServices: true,
    service: "Gửi tiết kiệm",
    orders: "createCIFBank",
    // Without a bank account the service offers registration instead of the deposit's form.
    as(customer) {
      customer.bankAccount = undefined;
    },
    // The text fields are left as the form fills them from the record. Only the three required
    // photos and the terms are added.
    async toConfirmation({ phone, tap }) {
      const shown = (frame: string) => phone.web.contentDocument?.querySelector<HTMLImageElement>(`${frame} img`)?.src;
      await tap("Đăng ký tại đây");
      for (const [i, photo] of ["CCCD (mặt trước)", "CCCD (mặt sau)", "Chữ ký"].entries()) {
        const frame = `#guiTKCoKyHanPage_upload${i + 1}`;
        await tap(frame);
        await tap(photo);
        // Reading the photo from its file takes a moment
        await expect.poll(() => shown(frame), { interval: 1 }).toMatch(/^data:/);
      }
      await tap("#checkbox_for_guitk");
    },
    confirm: "#guiTKCoKyHanPage1_tiepTuc",
    receipt: "Nhập số tiền gửi tiết kiệm",
    leadsOn: true,
  },
]);

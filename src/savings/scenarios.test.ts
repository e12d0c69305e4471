/*
 * Gives two shared test helpers the steps through the savings services: three payments that move
 * money, and four orders. Each callback stops short of the final press, and `confirmButton` names
 * the button left for it. `receipt` is the text to expect afterwards, and `debit` the sum that is
 * paid, negative when money comes in.
 */
import { expect } from "vitest";
import { testOrders, testPayments } from "../../phone/scenarios.ts";

testPayments([
  {
    service: "Gửi tiết kiệm",
    // Waits for a line of the next page at the end, so that the confirming button is there when
    // the callback returns.
    async goToConfirmation({ tap, type, see }) {
      await type("#createSavingsPages_amount", "5000000");
      await tap("#createSavingsPages_condition");
      await tap("Tiếp tục");
      await see("Kỳ lĩnh lãi");
    },
    confirmButton: "#createSavingsPages2_tiepTuc",
    receipt: "Chúc mừng Quý khách mở tiết kiệm thành công",
    parties: ["Ví Pennivo 0912345678"],
    debit: 5_000_000,
  },
  {
    platform: "iOS",
    service: "Tất toán",
    async goToConfirmation({ tap, see }) {
      await tap("060012345678");
      await tap("Tiếp tục");
      await see("Ngày tất toán trước hạn");
    },
    sharesFirstSteps: true,
    confirmButton: "#detailRedeemPage2_tiepTuc",
    receipt: "Quý khách tất toán trước hạn thành công",
    parties: ["060012345678", "100200300401"],
    // With the interest for twenty days
    debit: -50_005_479,
  },
  {
    service: "Tích lũy",
    // The 2,000,000 goes from the wallet into an existing deposit, hence both in `parties`.
    async goToConfirmation({ tap, type, see }) {
      await tap("060077001122");
      await type("#addSvaingTopUpPage_amount", "2000000");
      await tap("Tiếp tục");
      await see("Dưới 93 ngày");
    },
    sharesFirstSteps: true,
    confirmButton: "#addSvaingTopUpConfirmPage_tiepTuc",
    receipt: "Chúc mừng quý khách gửi tiền thành công",
    parties: ["060077001122", "Ví Pennivo 0912345678"],
    debit: 2_000_000,
  },
]);

testOrders([
  {
    service: "Đổi kỳ nạp",
    orderFunction: "savUpdateTransferPart",
    // A deposit with a regular transfer first shows a choice between changing and cancelling it.
    async goToConfirmation({ tap, type }) {
      await tap("060077001122");
      await tap("Thay đổi số tiền trích chuyển định kỳ");
      await type("#changeTopUpPage_partialAmount", "2000000");
    },
    confirmButton: "#changeTopUpPage_tiepTuc",
    receipt: "Thay đổi thông tin trích chuyển tự động thành công",
  },
  {
    service: "Đổi kỳ nạp",
    orderFunction: "savUpdateTransferPart",
    // This one goes straight to the form, where a transfer is registered.
    async goToConfirmation({ tap, type, see }) {
      await tap("060077003344");
      await see("Thứ 6");
      await type("#changeTopUpPage_partialAmount", "300000");
    },
    confirmButton: "#changeTopUpPage_tiepTuc",
    receipt: "Đăng ký thông tin trích chuyển tự động thành công",
  },
  {
    platform: "iOS",
    service: "Đổi kỳ nạp",
    orderFunction: "savUpdateTransferPart",
    // Takes the other choice, cancelling, which ends at the same button as a change.
    async goToConfirmation({ tap }) {
      await tap("060077001122");
      await tap("Huỷ đăng ký trích chuyển");
    },
    confirmButton: "#changeTopUpPage_tiepTuc",
    receipt: "huỷ thông tin đăng ký trích chuyển tự động thành công",
  },
  {
    allServices: true,
    service: "Gửi tiết kiệm",
    orderFunction: "createCIFBank",
    // Takes away the bank account, so that the service offers to register the customer.
    prepareCustomer(customer) {
      customer.bankAccount = undefined;
    },
    async goToConfirmation({ phone, tap }) {
      const shown = (frame: string) => phone.web.contentDocument?.querySelector<HTMLImageElement>(`${frame} img`)?.src;
      await tap("Đăng ký tại đây");
      // Frames are numbered from 1, so the third photo goes to `upload3`. The fourth frame is left
      // out, as the second signature is optional.
      for (const [i, photo] of ["CCCD (mặt trước)", "CCCD (mặt sau)", "Chữ ký"].entries()) {
        const frame = `#guiTKCoKyHanPage_upload${i + 1}`;
        await tap(frame);
        await tap(photo);
        // Reading the photo from its file takes a moment
        await expect.poll(() => shown(frame), { interval: 1 }).toMatch(/^data:/);
      }
      await tap("#checkbox_for_guitk");
    },
    confirmButton: "#guiTKCoKyHanPage1_tiepTuc",
    receipt: "Nhập số tiền gửi tiết kiệm",
    hasNoMessage: true,
  },
]);

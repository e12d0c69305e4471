import { testOrders } from "../../phone/scenarios.ts";

const PASSWORD = "#passSettingPage_pass";
const FRIENDS = "Giới thiệu bạn bè";

testOrders([
  {
    service: "Cài đặt",
    orderFunction: "updateSettingPassword",
    async goToConfirmation({ tap, type, see }) {
      await tap("Mật khẩu cài đặt");
      await see("Nhập mật khẩu cài đặt");
      await type(PASSWORD, "1234");
      await see("Nhập lại");
    },
    confirmButton: PASSWORD,
    confirmOtherwise: ({ type }) => type(PASSWORD, "1234"),
    receipt: "đã được thiết lập thành công",
  },
  {
    service: "Cài đặt",
    orderFunction: "addFeedbackProcess",
    async goToConfirmation({ tap, type }) {
      await tap("Góp ý");
      await type("#sendOpinionPage_meg", "Bị trừ hai lần");
    },
    confirmButton: "Gửi góp ý",
    receipt: "báo lỗi thành công",
    isRepeatable: true,
  },
  {
    service: FRIENDS,
    orderFunction: "addUserInvite",
    goToConfirmation: ({ type }) => type("#shareMRVPage_addUserInvite_mrvh", "0987654321"),
    confirmButton: "Thêm",
    receipt: "thành công",
  },
  {
    platform: "iOS",
    service: FRIENDS,
    orderFunction: "editInviteCode",
    goToConfirmation: ({ type }) => type("#shareMRVPage_user", "MINHANH"),
    // The question opens when the customer leaves the field
    confirmButton: "Lưu ý",
    question: /Quý khách có chắc chắn/,
    receipt: "đã được thay đổi",
  },
  {
    service: FRIENDS,
    orderFunction: "sendRequestInvite",
    goToConfirmation: ({ type }) => type("#shareMRVPage_importPhone", "0987654321"),
    confirmButton: "Gửi lời nhắc",
    receipt: "đã gửi lời nhắc",
  },
]);

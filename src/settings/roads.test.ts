import { tryOrders } from "../../phone/roads.ts";

const PASSWORD = "#passSettingPage_pass";
const FRIENDS = "Giới thiệu bạn bè";

tryOrders([
  {
    service: "Cài đặt",
    orders: "updateSettingPassword",
    async toConfirmation({ tap, type, see }) {
      await tap("Mật khẩu cài đặt");
      await see("Nhập mật khẩu cài đặt");
      await type(PASSWORD, "1234");
      await see("Nhập lại");
    },
    confirm: PASSWORD,
    confirmBy: ({ type }) => type(PASSWORD, "1234"),
    receipt: "đã được thiết lập thành công",
  },
  {
    service: "Cài đặt",
    orders: "addFeedbackProcess",
    async toConfirmation({ tap, type }) {
      await tap("Góp ý");
      await type("#sendOpinionPage_meg", "Bị trừ hai lần");
    },
    confirm: "Gửi góp ý",
    receipt: "báo lỗi thành công",
    isRepeatable: true,
  },
  {
    service: FRIENDS,
    orders: "addUserInvite",
    toConfirmation: ({ type }) => type("#shareMRVPage_addUserInvite_mrvh", "0987654321"),
    confirm: "Thêm",
    receipt: "thành công",
  },
  {
    platform: "iOS",
    service: FRIENDS,
    orders: "editInviteCode",
    toConfirmation: ({ type }) => type("#shareMRVPage_user", "MINHANH"),
    // The question opens when the customer leaves the field
    confirm: "Lưu ý",
    question: /Quý khách có chắc chắn/,
    receipt: "đã được thay đổi",
  },
  {
    service: FRIENDS,
    orders: "sendRequestInvite",
    toConfirmation: ({ type }) => type("#shareMRVPage_importPhone", "0987654321"),
    confirm: "Gửi lời nhắc",
    receipt: "đã gửi lời nhắc",
  },
]);

/*
 * Holds the Vietnamese messages about the state of a customer's account, which `atOnce` in
 * index.ts takes in.
 */
import { HOTLINE } from "../../core/hotline.ts";

/**
 * `HOTLINE` goes into both the link and the visible number when the module is evaluated. The
 * `fn-click` attributes name functions to call, which `appText` in pageTexts.ts allows.
 */
export const accountStatus = {
  "thongbao.chuaCoTKNH": "Quý khách chưa có tài khoản ngân hàng.",
  "thongbao.KHDaBiDong": "Khách hàng đã bị đóng.",
  "thongbao.layTTloi": "Có lỗi xảy ra khi lấy thông tin người dùng",
  "thongbao.loiHeThong": `Dịch vụ không sẵn sàng, Quý khách vui lòng gọi số <a class='ui-link' href='tel:${HOTLINE}'>${HOTLINE}</a> để thông báo lỗi và được chúng tôi phục vụ tốt nhất.`,
  "thongbao.TKChuaDinhDanh":
    'Tài khoản của Quý khách chưa được liên kết với Tài khoản Quorvane. Quý khách vui lòng bấm <a class="ui-link" fn-click="RouteHelper.openLinkCardAccountPage">vào đây</a> để liên kết hoặc đến <a class="ui-link" fn-click="AppUtil.openMapNative">P.Giao Dịch</a> gần nhất của Ngân hàng Quorvane để được hỗ trợ.',
  "thongbao.TKChuaXacMinh": "Tài khoản ngân hàng của Quý khách chưa được xác thực!",
};

import { HOTLINE } from "../../core/hotline.ts";

export const accountStatus = {
  "thongbao.chuaCoTKNH": "You have no bank account yet.",
  "thongbao.KHDaBiDong": "This customer record is closed.",
  "thongbao.layTTloi": "Your details can't be loaded right now",
  "thongbao.loiHeThong": `The service is not available. Please call <a class='ui-link' href='tel:${HOTLINE}'>${HOTLINE}</a> to report the problem, so that we can help you.`,
  "thongbao.TKChuaDinhDanh":
    'Your account is not linked to a Quorvane account yet. Please tap <a class="ui-link" fn-click="RouteHelper.openLinkCardAccountPage">here</a> to link it, or visit the nearest <a class="ui-link" fn-click="AppUtil.openMapNative">transaction office</a> of Quorvane Bank for help.',
  "thongbao.TKChuaXacMinh": "Your bank account has not been verified yet!",
};

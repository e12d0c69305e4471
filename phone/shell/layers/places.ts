import type { Area } from "../../../src/native/actions.ts";
import type { Phone } from "../../phone.ts";
import { type ShellPart, unanswered } from "../plugin.ts";
import { openList } from "./lists.ts";

export const PROVINCES = [
  ["HN", "Hà Nội"],
  ["HCM", "TP. Hồ Chí Minh"],
  ["DNG", "Đà Nẵng"],
  ["HP", "Hải Phòng"],
  ["CT", "Cần Thơ"],
  ["NA", "Nghệ An"],
] as const;

/** Makes native's action that opens the list of provinces. */
export const makePlaceActions = (phone: Phone) =>
  ({
    AreaPlugin: {
      openAreaVC: async () => {
        const [code, name, id] = await pickProvince(phone);
        return { placeId: id, areaName: name, areaCode: code };
      },
    },
  }) satisfies ShellPart;

/** Opens the list of provinces. Returns the chosen one as Android's own screen does. Never returns if the customer leaves. */
export async function pickArea(phone: Phone): Promise<Area> {
  const [code, name, id] = await pickProvince(phone);
  return { province_placeId: id, province_name: name, province_code: code };
}

async function pickProvince(phone: Phone) {
  const rows = PROVINCES.map(([code, name], i) => ({ title: name, found: [code, name, String(i + 1)] as const }));
  const title = phone.say("Chọn tỉnh/thành phố", "Choose a province");
  const picked = await openList(phone, rows, {
    title,
    search: phone.say("Tìm", "Search"),
    empty: phone.say("Không tìm thấy", "Not found"),
  });
  return picked?.found ?? unanswered;
}

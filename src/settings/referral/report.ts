import type { Visit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { bankTime, formatDay } from "../../core/dates.ts";
import { type SafeHtml, smallLoadingIcon, toSafeHtml } from "../../core/markup.ts";
import { format, isString, toArray } from "../../core/values.ts";
import { fetchConfigSetting } from "../../native/storedData.ts";
import { showIf } from "../../screen/elements.ts";
import { amountOrBlank } from "../../screen/facts.ts";
import { openDatePicker } from "../../screen/fields/dateFields.ts";
import { checkDateRange } from "../../screen/fields/dayRange.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { emptyRow, loadingRow } from "../../screen/lists/listRows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { ALL_FRIENDS, FILTERS, type FriendFilter, makeFriendRows } from "./friendRows.ts";
import type { Friend } from "./functions.ts";
import { oneMonthUntil, PERIODS, type Period, THIS_MONTH, weekdayOf } from "./periods.ts";

interface Report {
  visit: Visit;
  period: Period;
  /** dd/MM/yyyy */
  fromDate: string;
  toDate: string;
  filter: FriendFilter;
  friends: Friend[];
}

/** Loads the friends whom the customer has referred, and the rewards for them, into a tab of the referral page. Doesn't switch to it. */
export function showReport(visit: Visit): void {
  const report: Report = { visit, period: THIS_MONTH, fromDate: "", toDate: "", filter: ALL_FRIENDS, friends: [] };
  bindClick("#shareMRVPage_choosePeriod", () => {
    const items = PERIODS.map((period) => ({ label_item: say(period.vi, period.en), value: period.code, period }));
    openPicker(
      "#shareMRVPage_searchTime",
      items,
      ({ period }) => choosePeriod(report, period),
      report.period.code,
      say("Thời gian", "When"),
    );
  });
  bindClick("#shareMRVPage_chooseFilter", () => {
    const items = FILTERS.map((filter) => ({ label_item: say(filter.vi, filter.en), value: filter.code, filter }));
    openPicker(
      "#shareMRVPage_filterUserIntro",
      items,
      ({ filter }) => chooseFilter(report, filter),
      report.filter.code,
      getText("common.status"),
    );
  });
  for (const day of ["fromDate", "toDate"] as const) {
    const choose = (date: string) => {
      showDays(Object.assign(report, { [day]: date }));
      showSearchHint(report);
    };
    bindClick(`#shareMRVPage_action_${day}`, () => openDatePicker(report[day], visit.unlessLeft(choose)));
  }
  bindClick("#shareMRVPage_searchDateOption", () => searchChosenDays(report));
  choosePeriod(report, THIS_MONTH);
}

/** Chooses a period and loads its report. If the customer chooses the days themselves, they have to tap Search first. */
function choosePeriod(report: Report, period: Period): void {
  const [fromDate = "", toDate = ""] = (period.days ?? oneMonthUntil)(bankTime()).map(formatDay);
  showDays(Object.assign(report, { period, fromDate, toDate }));
  writeField("searchTime", say(period.vi, period.en));
  showIf("shareMRVPage_date", !period.days);
  if (!period.days) return showSearchHint(report);
  report.filter = ALL_FRIENDS;
  writeField("filterUserIntro", say(ALL_FRIENDS.vi, ALL_FRIENDS.en));
  loadReport(report);
}

function showDays({ fromDate, toDate }: Report): void {
  writeField("fromDay", format(say("Từ: {0}", "From: {0}"), weekdayOf(fromDate)));
  writeField("toDay", format(say("Đến: {0}", "To: {0}"), weekdayOf(toDate)));
  writeField("fromDate", fromDate);
  writeField("toDate", toDate);
}

function searchChosenDays(report: Report): void {
  const { visit, fromDate, toDate } = report;
  const search = (limit?: string) => {
    const most = Number.parseInt(limit ?? "", 10);
    const days = checkDateRange(fromDate, toDate, Number.isNaN(most) ? Number.POSITIVE_INFINITY : most);
    if (!isString(days)) return loadReport(report);
    const tooMany = say(
      "Thời gian không hợp lệ. Khoảng thời gian tra cứu tối đa là {0} ngày",
      "The period is not valid. You can search up to {0} days",
    );
    // The usual text names the limit for account statements
    showTextInstead(report, days === "bankService.time.thoiGianKhongHopLe1" ? format(tooMany, most) : getText(days));
  };
  fetchConfigSetting(
    { parCode: "SHARE_TIME_SEARCH", parName: "shareTimeSearch" },
    visit.unlessLeft((setting) => search(setting?.parValue), "report"),
  );
}

function loadReport(report: Report): void {
  const { fromDate, toDate } = report;
  report.friends = [];
  showTotals(smallLoadingIcon);
  writeField("listUserIntro", loadingRow);
  report.visit.load(
    "getInfoInviteByUser",
    { fromDate, toDate },
    {
      topic: "report",
      dialog: DIALOG_MODE.HIDDEN,
      done({ registered, paid, totalBonus, listInvitedUser }) {
        showTotals(registered || 0, paid || 0, amountOrBlank(totalBonus || 0));
        report.friends = toArray(listInvitedUser);
        if (report.friends.length > 0) return showFriends(report);
        writeField(
          "listUserIntro",
          emptyRow(say("Chưa có người nào được giới thiệu trong thời gian này", "Nobody has joined in this time")),
        );
      },
      failed: (answer) =>
        showTextInstead(
          report,
          toSafeHtml(answer?.resultDesc || say("Lỗi truy vấn, Quý khách vui lòng thử lại", "This didn't work. Please try again")),
        ),
    },
  );
}

function chooseFilter(report: Report, filter: FriendFilter): void {
  report.filter = filter;
  // Otherwise the list says why it is empty, or that it is loading
  if (report.friends.length > 0) showFriends(report);
}

const showFriends = ({ friends, filter }: Report) => writeField("listUserIntro", makeFriendRows(friends.filter(filter.matches)));

/** Removes the report, as its days aren't the chosen ones, and asks the customer to tap Search. */
function showSearchHint(report: Report): void {
  report.visit.dropAnswer("report");
  showTextInstead(report, say("Quý khách chọn ngày rồi bấm Tra cứu", "Choose the days, then tap Search"));
}

function showTextInstead(report: Report, words: string | SafeHtml): void {
  report.friends = [];
  showTotals("_");
  writeField("listUserIntro", emptyRow(words));
}

function showTotals(registered: string | number | SafeHtml, paid = registered, bonus = registered): void {
  writeField("registed", registered);
  writeField("paid", paid);
  writeField("totalBonus", bonus);
}

const writeField = (place: string, value: string | number | SafeHtml) => writeValue(`#shareMRVPage_${place}`, value);

import { formatDatePicker } from "../../../src/core/dates.ts";
import type { BillOverdraft } from "../../../src/credit/billOverdrafts/functions.ts";
import { PROVINCES } from "../../shell/layers/places.ts";
import { identityOf } from "../customerFiles.ts";
import { type Handlers, Refusal } from "../desk.ts";
import { debit, fundOf, mustHold } from "../funds.ts";
import { dayFromToday, interestOn } from "../savings/interest.ts";
import { part } from "../store.ts";
import { commit, initiate } from "../transactions.ts";
import { availableOn, type Overdraft } from "./overdrafts.ts";

/** Overdrafts that pay bills. Nothing but the bills draws on them. */
const billOverdraftsOf = part<Overdraft[]>(({ customer }) =>
  customer.userName === "0912345678"
    ? [
        {
          accountNo: "0600EV0031",
          limit: 5_000_000,
          used: 1_350_000,
          rate: 11.5,
          opened: dayFromToday(-200),
          ends: dayFromToday(165),
          deposits: [],
        },
      ]
    : [],
);

export const billOverdrafts: Handlers<
  | "getListArea"
  | "getBranches"
  | "od_getCustomerAccount"
  | "od_register"
  | "od_getOvdServicesAccount"
  | "od_initTransactionOvdServices"
  | "od_paymentOvdServices"
> = {
  getListArea: () => ({
    listProvince: PROVINCES.map(([areaCode, provinceName], i) => ({
      areaCode,
      province: String(i + 1).padStart(2, "0"),
      provinceName,
      placeId: String(i + 1),
    })),
  }),

  /** The largest cities have several, Hải Phòng one, and the others none. */
  getBranches({ placeId }, { say }) {
    const names = {
      1: ["Hoàn Kiếm", "Cầu Giấy", "Đông Đô"],
      2: ["Quận 1", "Tân Bình"],
      3: ["Hải Châu", "Sơn Trà"],
      4: ["Lê Chân"],
    };
    const here = names[placeId as unknown as keyof typeof names] ?? [];
    return {
      branches: here.map((name, i) => ({
        branchCode: `0${placeId}${i}`,
        branchName: say(`Chi nhánh ${name}`, `${name} branch`),
      })),
    };
  },

  od_getCustomerAccount: (_, { store }) => ({ customerAccounts: { province: identityOf(store.customer).province } }),

  od_register: () => ({}),

  od_getOvdServicesAccount: (_, { store }) => ({
    overdraftAccount: billOverdraftsOf(store).map((overdraft) => recordOf(overdraft, store.customer.name)),
  }),

  od_initTransactionOvdServices({ accountNo, accountEwallet, amount }, desk) {
    const { store, say } = desk;
    const overdraft = billOverdraftsOf(store).find((one) => one.accountNo === accountNo);
    const paid = Number(amount);
    if (!overdraft || paid > overdraft.used)
      throw new Refusal("SAV-0193", say("Số tiền không hợp lệ.", "This amount isn't possible."));
    mustHold(desk, accountEwallet, paid);
    return initiate(desk, "2", () => {
      debit(desk, accountEwallet, paid);
      overdraft.used -= paid;
      return {
        overdraftAccount: { ...recordOf(overdraft, store.customer.name), currentAmount: String(overdraft.used) },
        ewlDebitBalance: String(fundOf(desk, accountEwallet).balance),
      };
    });
  },

  // Its code goes by the id of the transaction
  od_paymentOvdServices: ({ otp }, desk) => commit(desk, { otp }),
};

const recordOf = (overdraft: Overdraft, customerName: string): BillOverdraft => ({
  accountNo: overdraft.accountNo,
  customerName,
  totalLimitAmount: String(overdraft.limit),
  usedAmountOvd: String(overdraft.used),
  avaiableAmount: String(availableOn(overdraft)),
  acyAccuredAmount: String(
    interestOn({ amount: overdraft.used, since: dayFromToday(-24), rate: overdraft.rate }, dayFromToday()),
  ),
  ovdInterest: String(overdraft.rate),
  openDate: formatDatePicker(overdraft.opened),
  expireDate: formatDatePicker(overdraft.ends),
});

import { formatDatePicker } from "../../../src/core/dates.ts";
import type { BillOverdraft } from "../../../src/credit/billOverdrafts/functions.ts";
import { PROVINCES } from "../../shell/layers/places.ts";
import { checkFields, compareFields, isSameRecord, parseAmount } from "../checks.ts";
import { identityOf } from "../customerFiles.ts";
import type { Desk, Handlers } from "../desk.ts";
import { checkFunds, debit, findFund } from "../funds.ts";
import { dayFromToday, interestOn } from "../savings/interest.ts";
import { perCustomer } from "../store.ts";
import { commit, initiate } from "../transactions.ts";
import { findOverdraft } from "./overdraftFunctions.ts";
import { availableOn, type Overdraft } from "./overdrafts.ts";

/** Returns a customer's overdrafts for bills, which can't be used for anything else. */
const billOverdraftsOf = perCustomer<Overdraft[]>(({ customer }) =>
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

/** The bank's functions for overdrafts that pay bills, and for its branches. */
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

  /** The largest cities have several branches, Hải Phòng has one, and other provinces have none. */
  getBranches(ask, desk) {
    // The form for an overdraft sends along what it holds
    if ("getProvince" in ask) checkFields(desk, { provinceName: ask.provinceName });
    return { branches: branchesIn(ask.placeId, desk) };
  },

  od_getCustomerAccount({ customerNo, customerUniqueValue }, desk) {
    checkCustomer(desk, { customerNo, uniqueValue: customerUniqueValue });
    return { customerAccounts: { province: identityOf(desk.store.customer).province } };
  },

  od_register({ customerNo, customerUniqueValue, uniqueId, placeId, regBranchCode, ...asked }, desk) {
    checkCustomer(desk, { customerNo, uniqueValue: customerUniqueValue, uniqueId });
    // These fields repeat others under another name
    const { provinceName: province, uniqueValue: issuseNumber, mobile: mobilePhone } = asked;
    checkFields(desk, {
      ...compareFields(asked, { province, issuseNumber, mobilePhone, branchCode: regBranchCode }),
      regBranchCode: branchesIn(placeId, desk).some(({ branchCode }) => branchCode === regBranchCode),
    });
    return {};
  },

  od_getOvdServicesAccount({ uniqueValue }, desk) {
    checkCustomer(desk, { uniqueValue });
    const { store } = desk;
    return { overdraftAccount: billOverdraftsOf(store).map((overdraft) => recordOf(overdraft, store.customer.name)) };
  },

  od_initTransactionOvdServices({ uniqueValue, accountNo, accountEwallet, pnAccountNo, amount, ovdServices }, desk) {
    const { store } = desk;
    checkCustomer(desk, { uniqueValue });
    const overdraft = findOverdraft(desk, accountNo, billOverdraftsOf(store));
    const paid = parseAmount(amount);
    checkFields(desk, {
      accountEwallet: findFund(desk, accountEwallet).type === "COREPN",
      pnAccountNo: pnAccountNo === accountEwallet,
      amount: paid <= overdraft.used,
      ovdServices: isSameRecord(ovdServices, recordOf(overdraft, store.customer.name)),
    });
    checkFunds(desk, accountEwallet, paid);
    return initiate(desk, "2", () => {
      debit(desk, accountEwallet, paid);
      overdraft.used -= paid;
      return {
        overdraftAccount: { ...recordOf(overdraft, store.customer.name), currentAmount: String(overdraft.used) },
        ewlDebitBalance: String(findFund(desk, accountEwallet).balance),
      };
    });
  },

  // The code's id is that of the transaction
  od_paymentOvdServices({ otpId, ...ask }, desk) {
    checkFields(desk, { otpId: otpId === ask.transId, OTPvalue: ask.OTPvalue === ask.otp });
    return commit(desk, ask);
  },
};

function branchesIn(placeId: string, { say }: Desk) {
  const names: Record<string, string[] | undefined> = {
    1: ["Hoàn Kiếm", "Cầu Giấy", "Đông Đô"],
    2: ["Quận 1", "Tân Bình"],
    3: ["Hải Châu", "Sơn Trà"],
    4: ["Lê Chân"],
  };
  return (names[placeId] ?? []).map((name, i) => ({
    branchCode: `0${placeId}${i}`,
    branchName: say(`Chi nhánh ${name}`, `${name} branch`),
  }));
}

/** Refuses the request if what it says of the customer differs from their file. */
const checkCustomer = (desk: Desk, said: object) => checkFields(desk, compareFields(identityOf(desk.store.customer), said));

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

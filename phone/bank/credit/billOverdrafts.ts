import { formatDatePicker } from "../../../src/core/dates.ts";
import type { BillOverdraft } from "../../../src/credit/billOverdrafts/functions.ts";
import { PROVINCES } from "../../shell/layers/places.ts";
import { amountOf, checkAgreed, isWhole, repeats } from "../agreed.ts";
import { identityOf } from "../customerFiles.ts";
import type { Desk, Handlers } from "../desk.ts";
import { debit, fundOf, mustHold } from "../funds.ts";
import { dayFromToday, interestOn } from "../savings/interest.ts";
import { part } from "../store.ts";
import { commit, initiate } from "../transactions.ts";
import { overdraftOf } from "./overdraftFunctions.ts";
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
  getBranches(ask, desk) {
    // Whoever wants an overdraft sends along what that form holds
    if ("getProvince" in ask) checkAgreed(desk, { provinceName: ask.provinceName });
    return { branches: branchesIn(ask.placeId, desk) };
  },

  od_getCustomerAccount({ customerNo, customerUniqueValue }, desk) {
    checkCustomer(desk, { customerNo, uniqueValue: customerUniqueValue });
    return { customerAccounts: { province: identityOf(desk.store.customer).province } };
  },

  od_register({ customerNo, customerUniqueValue, uniqueId, placeId, regBranchCode, ...asked }, desk) {
    checkCustomer(desk, { customerNo, uniqueValue: customerUniqueValue, uniqueId });
    // The same under its other name
    const { provinceName: province, uniqueValue: issuseNumber, mobile: mobilePhone } = asked;
    checkAgreed(desk, {
      ...repeats(asked, { province, issuseNumber, mobilePhone, branchCode: regBranchCode }),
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
    const overdraft = overdraftOf(desk, accountNo, billOverdraftsOf(store));
    const paid = amountOf(amount);
    checkAgreed(desk, {
      accountEwallet: fundOf(desk, accountEwallet).type === "COREPN",
      pnAccountNo: pnAccountNo === accountEwallet,
      amount: paid <= overdraft.used,
      ovdServices: isWhole(ovdServices, recordOf(overdraft, store.customer.name)),
    });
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
  od_paymentOvdServices({ otpId, ...ask }, desk) {
    checkAgreed(desk, { otpId: otpId === ask.transId, OTPvalue: ask.OTPvalue === ask.otp });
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

/** What the request says of the customer is as in their file. */
const checkCustomer = (desk: Desk, said: object) => checkAgreed(desk, repeats(identityOf(desk.store.customer), said));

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

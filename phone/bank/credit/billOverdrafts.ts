import { formatDay } from "../../../src/core/dates.ts";
import type { BillOverdraft } from "../../../src/credit/billOverdrafts/functions.ts";
import { PROVINCES } from "../../shell/layers/places.ts";
import { checkFields, compareFields, isSameRecord, parseAmount } from "../checks.ts";
import type { Handlers, RequestContext } from "../context.ts";
import { makeIdentity } from "../customerFiles.ts";
import { checkBalance, debit, findSource } from "../funds.ts";
import { dayFromToday, interestOn } from "../savings/interest.ts";
import { perCustomer } from "../store.ts";
import { commit, openTransaction } from "../transactions.ts";
import { findOverdraft } from "./overdraftFunctions.ts";
import { availableOn, type Overdraft } from "./overdrafts.ts";

/** Returns a customer's overdrafts for paying bills, which can't be used for anything else. */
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
  getBranches(request, context) {
    // The form for an overdraft also sends the province's name
    if ("getProvince" in request) checkFields(context, { provinceName: request.provinceName });
    return { branches: branchesIn(request.placeId, context) };
  },

  od_getCustomerAccount({ customerNo, customerUniqueValue }, context) {
    checkCustomer(context, { customerNo, uniqueValue: customerUniqueValue });
    return { customerAccounts: { province: makeIdentity(context.store.customer).province } };
  },

  od_register({ customerNo, customerUniqueValue, uniqueId, placeId, regBranchCode, ...request }, context) {
    checkCustomer(context, { customerNo, uniqueValue: customerUniqueValue, uniqueId });
    // These fields repeat others under another name
    const { provinceName: province, uniqueValue: issuseNumber, mobile: mobilePhone } = request;
    checkFields(context, {
      ...compareFields(request, { province, issuseNumber, mobilePhone, branchCode: regBranchCode }),
      regBranchCode: branchesIn(placeId, context).some(({ branchCode }) => branchCode === regBranchCode),
    });
    return {};
  },

  od_getOvdServicesAccount({ uniqueValue }, context) {
    checkCustomer(context, { uniqueValue });
    const { store } = context;
    return { overdraftAccount: billOverdraftsOf(store).map((overdraft) => recordOf(overdraft, store.customer.name)) };
  },

  od_initTransactionOvdServices({ uniqueValue, accountNo, accountEwallet, pnAccountNo, amount, ovdServices }, context) {
    const { store } = context;
    checkCustomer(context, { uniqueValue });
    const overdraft = findOverdraft(context, accountNo, billOverdraftsOf(store));
    const paid = parseAmount(amount);
    checkFields(context, {
      accountEwallet: findSource(context, accountEwallet).type === "COREPN",
      pnAccountNo: pnAccountNo === accountEwallet,
      amount: paid <= overdraft.used,
      ovdServices: isSameRecord(ovdServices, recordOf(overdraft, store.customer.name)),
    });
    checkBalance(context, accountEwallet, paid);
    return openTransaction(context, "2", () => {
      debit(context, accountEwallet, paid);
      overdraft.used -= paid;
      return {
        overdraftAccount: { ...recordOf(overdraft, store.customer.name), currentAmount: String(overdraft.used) },
        ewlDebitBalance: String(findSource(context, accountEwallet).balance),
      };
    });
  },

  // The OTP's id is that of the transaction
  od_paymentOvdServices({ otpId, ...request }, context) {
    checkFields(context, { otpId: otpId === request.transId, OTPvalue: request.OTPvalue === request.otp });
    return commit(context, request);
  },
};

function branchesIn(placeId: string, { say }: RequestContext) {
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

/** Refuses the request if one of these fields differs from the customer file. */
const checkCustomer = (context: RequestContext, fields: object) =>
  checkFields(context, compareFields(makeIdentity(context.store.customer), fields));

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
  openDate: formatDay(overdraft.opened),
  expireDate: formatDay(overdraft.ends),
});

import { UITYPE } from "../../../src/core/constants.ts";
import type { Bill, BillCommit } from "../../../src/payment/functions.ts";
import { SERVICES } from "../../shell/home/services.ts";
import { type BankProvider, PROVIDERS } from "./providers.ts";

/** What the bank expects of the payments from one screen. */
export interface Terms {
  commit: BillCommit;
  /** Returns the payee for the code that was looked up. Without it, the payee is that code. */
  payee?(code: string, first: Bill): string | undefined;
  /** The payment is opened with its amount before fees. */
  opensWithoutFees?: true;
  /** The customer enters one amount for all bills together. */
  takesAnyAmount?: true;
  /** The app makes the bill from a form, without looking anything up. */
  isForm?: true;
  /** The request for the fee also names the provider in its header. */
  namesProvider?: true;
  /** The commit isn't signed. The request that opens the payment still is. */
  isUnsigned?: true;
  /** Where the payment's description comes from: its first bill, or the customer's own words. Without it there is none. */
  descriptionRule?: "billDesc" | "freely";
}

const TERMS: Record<string, Terms | undefined> = {
  [UITYPE.ELECTRIC]: { commit: "doPaymentBill", opensWithoutFees: true, payee: (code) => code.toUpperCase() },
  [UITYPE.ELEC_TUITION]: { commit: "doPaymentTuition" },
  [UITYPE.POST_PAID]: { commit: "doPaymentBill" },
  [UITYPE.TELECOM]: { commit: "doPaymentBill" },
  [UITYPE.TRANSPORT]: { commit: "doPaymentBill" },
  [UITYPE.V_CAPITAL]: { commit: "doTopup", takesAnyAmount: true },
  [UITYPE.INSURANCE]: { commit: "doPaymentBill", isForm: true },
  [UITYPE.VEZ]: { commit: "doPaymentTuition", isForm: true, namesProvider: true, descriptionRule: "billDesc" },
  [UITYPE.HAUI1]: {
    commit: "doPaymentBill",
    isUnsigned: true,
    namesProvider: true,
    descriptionRule: "billDesc",
    payee: (_, { customerCode }) => customerCode,
  },
  [UITYPE.HAUI2]: { commit: "doPaymentBill", takesAnyAmount: true },
  [UITYPE.NEU]: { commit: "doPaymentTuition", takesAnyAmount: true, descriptionRule: "freely" },
};

interface Paid {
  categoryCode: string;
  providerCode?: string;
}

/** Returns all providers of a category with this code. Several may have the same. */
export const findProviders = ({ categoryCode, providerCode }: Paid): BankProvider[] =>
  PROVIDERS.filter((provider) => provider.providerCode === providerCode && provider.categories.includes(categoryCode));

export const findProvider = (paid: Paid): BankProvider | undefined => findProviders(paid)[0];

/** Returns what the bank expects of payments to a provider: from the provider's own screen, and from the service's if that is another. */
export function termsOf(paid: Paid): Terms[] {
  const services = SERVICES.flatMap((group) => group.services).filter(({ categoryCode }) => categoryCode === paid.categoryCode);
  return [findProvider(paid), ...services].flatMap((one) => TERMS[one?.uiType ?? ""] ?? []);
}

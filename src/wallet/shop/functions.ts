/** An order as the bank has verified it. */
export interface ShopOrder {
  merchantSiteName?: string;
  orderNo?: string;
  orderDesc?: string;
  discount?: string | number;
  totalAmount?: string | number;
  agentSession?: string;
  merchantSiteId?: string;
}

/** Which payment a request is about. */
type Payment = { accountEwallet: string; agentSession: string; merchantSiteId: string; productCode: "ECOM_PAY" };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getMerchantSiteUrl: { ask: { merchantId: string }; answer: { merchantSiteUrl?: string } };
    verifyEPayment: { ask: { data: string; key: string; merchantSiteId: string }; answer: ShopOrder };
    /** Where the shop wants the customer to go on stands in a refusal too. */
    initEPayment: {
      ask: Payment;
      answer: { transId?: string; hiddenTransId?: string; challengeCode?: string; paymentReturnUrl?: string };
    };
    confirmEPayment: { ask: Payment & { transId: string; otp: string | null }; answer: { paymentReturnUrl?: string } };
    cancelEPayment: { ask: { agentSession: string; merchantSiteId: string; transId: string }; answer: object };
  }
}

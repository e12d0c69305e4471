/** A shop's order, verified by the bank. */
export interface ShopOrder {
  merchantSiteName?: string;
  orderNo?: string;
  orderDesc?: string;
  discount?: string | number;
  totalAmount?: string | number;
  agentSession?: string;
  merchantSiteId?: string;
}

/** The fields by which a request names a payment. */
type Payment = { accountEwallet: string; agentSession: string; merchantSiteId: string; productCode: "ECOM_PAY" };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getMerchantSiteUrl: { request: { merchantId: string }; answer: { merchantSiteUrl?: string } };
    verifyEPayment: { request: { data: string; key: string; merchantSiteId: string }; answer: ShopOrder };
    /** A refusal may also have `paymentReturnUrl`, the shop's page on which the customer goes on. */
    initEPayment: {
      request: Payment;
      answer: { transId?: string; hiddenTransId?: string; challengeCode?: string; paymentReturnUrl?: string };
    };
    confirmEPayment: { request: Payment & { transId: string; otp: string | null }; answer: { paymentReturnUrl?: string } };
    cancelEPayment: { request: { agentSession: string; merchantSiteId: string; transId: string }; answer: object };
  }
}

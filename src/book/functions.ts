import type { OneOrMany } from "../core/values.ts";

/** A tab of the book: "TT" has payees (providers and the customer's credit cards), "CT" has beneficiaries of transfers. */
export type Tab = "TT" | "CT";

/** What the bank does for an entry: nothing ("S"), send reminders ("RD"), pay or transfer automatically ("SO"), repay a card ("CO"). */
export type SaveStatus = "S" | "RD" | "SO" | "CO";

/** How much of a credit card's debt is repaid each month: the minimum ("POAA0001") or all of it ("POAA0002"). */
export type RepaymentRule = "POAA0001" | "POAA0002";

export interface BookEntry {
  id?: string | number;
  /** The code of the provider, of the bank's card repayment, or of the kind of transfer. */
  productCode?: string;
  productShortName?: string;
  productName?: string;
  providerCode?: string;
  providerName?: string;
  billType?: string;
  /** The label of `inputValue`. */
  inputType?: string;
  /** The payment code, the card's id, or the number that money is transferred to. */
  inputValue?: string;
  /** The name of a beneficiary, or the masked number of a card. */
  objectValue?: string;
  saveStatus?: SaveStatus;
  scheduleType?: string;
  /** The kind of source that the bank pays from: "COREPN" is the wallet. */
  sourceType?: string;
  sourceValue?: string;
  bankName?: string;
  benefitBankId?: string;
  transferAmount?: string | number;
  /** The day of the month; 32 means the last. */
  transferDay?: string | number;
  message?: string;
  /** The `RepaymentRule` of a card. */
  lastValue?: string;
}

/** An entry as it is sent to be saved. The bank expects `benefitBankid` here, not `benefitBankId`. */
export interface EntryRequest {
  header: BookHeader;
  id?: string | number;
  productCode: string;
  inputValue: string;
  saveStatus: SaveStatus;
  objectValue?: string;
  scheduleType?: string;
  lastValue?: RepaymentRule;
  benefitBankid?: string;
  transferAmount?: string | number;
  transferDay?: string;
  message?: string;
  /** The number of the paying account. Empty for the default wallet, and when a bill or transfer is no longer automatic. */
  accountEwallet?: string;
  userId: string;
  providerCode?: string;
  providerName?: string;
  billType?: string;
}

export type BookHeader = {
  categoryCode: string;
  productCode?: string;
  providerCode?: string;
  sourceType?: string;
  sourceId?: string;
  sourceValues?: string;
};

/** A group of services, such as electricity. */
export interface ServiceGroup {
  categoryCode: string;
  categoryName: string;
  uiType?: string;
}

/** A company that bills are paid to. */
export interface Provider {
  providerCode: string;
  providerName: string;
  productShortName?: string;
  billType?: string;
  icon?: string;
  /** "1" when the bank can send reminders of the provider's bills and pay them automatically. */
  isStandingOrder?: string;
}

/** A kind of transfer. */
export interface TransferProduct {
  productCode: string;
  productName: string;
}

export interface Bank {
  benefitBankId: string;
  benefitBankName: string;
}

export interface Card {
  cardId: string;
  cardNumber: string;
  cardMask: string;
  /** The name that the customer knows the card by. */
  description?: string;
  /** A credit card's type contains "CREDIT". */
  cardType?: string;
  /** "CSTS12": not activated yet; "CARD_CLOSE": closed. */
  cardStatus?: string;
  accountNumber?: string;
  /** The customer number of the card's holder. */
  clientCode?: string;
}

/** The card in a request to start or end its automatic repayment. */
export interface RegisteredCard {
  header: BookHeader;
  productCode: string;
  cardAccount?: string;
  cardNumber?: string;
  customerNumber?: string;
}

/** What a form has loaded about the customer's cards. */
export interface KnownCards {
  /** The cards that the form offers. */
  listCard: Card[];
  /** Says whether the customer has cards that aren't activated yet ("CSTS12") and cards that are closed. */
  active: "0" | "CSTS12" | "0|CARD_CLOSE" | "CSTS12|CARD_CLOSE";
}

/** The whole state of a form. Some requests for a card's repayment carry it along. */
export interface FormState extends Partial<KnownCards> {
  cardId?: string;
  cardMask?: string;
  inputValue?: string;
  lastValue?: RepaymentRule;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListProductRecently: {
      request: { header: BookHeader; inputType: Tab };
      answer: { listProductRecently?: OneOrMany<BookEntry> };
    };
    addProductRecently: { request: EntryRequest; answer: object };
    modifyProductRecently: { request: EntryRequest; answer: object };
    removeProductRecently: { request: { header: BookHeader; id: string | number }; answer: object };

    getListProductCategoryByCode: {
      request: { header: { sourceType: string }; type: "TT"; filter: true };
      answer: { productCategoryList?: OneOrMany<ServiceGroup> };
    };
    getListProductCategory: { request: object; answer: { productCategoryList?: OneOrMany<ServiceGroup> } };
    findProductCategoryCode: { request: { productCode: string }; answer: ServiceGroup };
    getListProviderStandingOrder: {
      request: { header: { categoryCode: string; sourceType: string } };
      answer: { providerList?: OneOrMany<Provider> };
    };

    getProduct: { request: { header: { sourceType: string }; type: "CT" }; answer: { listproduct?: OneOrMany<TransferProduct> } };
    getRecentlyBankList: { request: { header: { productCode: string } }; answer: { listIbftBank?: OneOrMany<Bank> } };
    /** Finds the holder of a number that money can be sent to. */
    validateInputValue: {
      request: { header: { productCode: string; sourceType: string }; inputValue: string; bankCode?: string };
      answer: { objectName?: string; bankName?: string; bankCode?: string };
    };

    getCreditCardList: { request: { header: BookHeader; productCode: string }; answer: { listCard?: OneOrMany<Card> } };
    /** Finds a card by its id, which is sent as `cardNumber`. */
    inquiryCreditCardInfo: { request: { header: BookHeader; cardNumber: string }; answer: Card };
    registerAutoPayCreditCard: {
      request: RegisteredCard &
        FormState & {
          /** The number of the account that the bank debits. */
          directAccount: string | undefined;
          paymentAmountAlgo: RepaymentRule;
          /** "1" replaces a repayment that the bank has registered already. */
          reNew: "0" | "1";
        };
      answer: object;
    };
    cancelRegisterAutoPayCreditCard: {
      request: RegisteredCard &
        FormState & {
          /** The source that the entry is paid from. */
          sourceType?: string;
          sourceValue?: string;
          // Sent only from a form, not when an entry is deleted
          directAccount?: null;
          paymentAmountAlgo?: RepaymentRule;
        };
      answer: object;
    };
  }
}

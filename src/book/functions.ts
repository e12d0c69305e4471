import type { Many } from "../core/values.ts";

/** The two halves of the book: bill payees, and accounts to transfer to. */
export type Tab = "TT" | "CT";

/** What the bank does for an entry: nothing, a reminder, an automatic payment or transfer, a card's automatic repayment. */
export type SaveStatus = "S" | "RD" | "SO" | "CO";

/** How much of a credit card's debt is repaid each month. */
export type RepaymentRule = "POAA0001" | "POAA0002";

/** An entry of the customer's transaction book. */
export interface BookEntry {
  id?: string | number;
  /** The biller, the bank's card repayment, or the kind of transfer. */
  productCode?: string;
  productShortName?: string;
  productName?: string;
  providerCode?: string;
  providerName?: string;
  billType?: string;
  /** What `inputValue` is called. */
  inputType?: string;
  /** The payment code, the card's id, or the number that is transferred to. */
  inputValue?: string;
  /** The name of a beneficiary, the masked number of a card. */
  objectValue?: string;
  saveStatus?: SaveStatus;
  scheduleType?: string;
  /** What the bank pays from: "COREPN" is the wallet. */
  sourceType?: string;
  sourceValue?: string;
  bankName?: string;
  benefitBankId?: string;
  transferAmount?: string | number;
  /** A day of the month; 32 is its last. */
  transferDay?: string | number;
  message?: string;
  /** Of a card. */
  lastValue?: string;
}

/** An entry as it is written. The back end fills in the names, and spells the bank's id in its own way. */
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

/** A company whose bills can be kept in the book. */
export interface Biller {
  providerCode: string;
  providerName: string;
  productShortName?: string;
  billType?: string;
  icon?: string;
  /** "1": the bank can remind of its bills and pay them by itself. */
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
  /** As the customer knows it. */
  description?: string;
  /** A credit card's type contains "CREDIT". */
  cardType?: string;
  /** "CSTS12" has yet to be activated, "CARD_CLOSE" is closed. */
  cardStatus?: string;
  accountNumber?: string;
  /** Of its holder. */
  clientCode?: string;
}

/** Whose debt the bank repays by itself. */
export interface RegisteredCard {
  header: BookHeader;
  productCode: string;
  cardAccount?: string;
  cardNumber?: string;
  customerNumber?: string;
}

/** What a form knows of the customer's cards. */
export interface KnownCards {
  /** Those that can be repaid. */
  listCard: Card[];
  /** Whether any has yet to be activated, and whether any is closed. */
  active: "0" | "CSTS12" | "0|CARD_CLOSE" | "CSTS12|CARD_CLOSE";
}

/** All that a form knows. Some orders for a card carry it along. */
export interface FormState extends Partial<KnownCards> {
  cardId?: string;
  cardMask?: string;
  inputValue?: string;
  lastValue?: RepaymentRule;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListProductRecently: {
      ask: { header: BookHeader; inputType: Tab };
      answer: { listProductRecently?: Many<BookEntry> };
    };
    addProductRecently: { ask: EntryRequest; answer: object };
    modifyProductRecently: { ask: EntryRequest; answer: object };
    removeProductRecently: { ask: { header: BookHeader; id: string | number }; answer: object };

    getListProductCategoryByCode: {
      ask: { header: { sourceType: string }; type: "TT"; filter: true };
      answer: { productCategoryList?: Many<ServiceGroup> };
    };
    getListProductCategory: { ask: object; answer: { productCategoryList?: Many<ServiceGroup> } };
    findProductCategoryCode: { ask: { productCode: string }; answer: ServiceGroup };
    getListProviderStandingOrder: {
      ask: { header: { categoryCode: string; sourceType: string } };
      answer: { providerList?: Many<Biller> };
    };

    getProduct: { ask: { header: { sourceType: string }; type: "CT" }; answer: { listproduct?: Many<TransferProduct> } };
    getRecentlyBankList: { ask: { header: { productCode: string } }; answer: { listIbftBank?: Many<Bank> } };
    /** Whose number it is. */
    validateInputValue: {
      ask: { header: { productCode: string; sourceType: string }; inputValue: string; bankCode?: string };
      answer: { objectName?: string; bankName?: string; bankCode?: string };
    };

    getCreditCardList: { ask: { header: BookHeader; productCode: string }; answer: { listCard?: Many<Card> } };
    /** Finds a card by its id, which goes out as `cardNumber`. */
    inquiryCreditCardInfo: { ask: { header: BookHeader; cardNumber: string }; answer: Card };
    registerAutoPayCreditCard: {
      ask: RegisteredCard &
        FormState & {
          /** What the bank debits. */
          directAccount: string | undefined;
          paymentAmountAlgo: RepaymentRule;
          /** "1" replaces a registration that the bank holds already. */
          reNew: "0" | "1";
        };
      answer: object;
    };
    cancelRegisterAutoPayCreditCard: {
      ask: RegisteredCard &
        FormState & {
          /** What the entry is paid from. */
          sourceType?: string;
          sourceValue?: string;
          // From a form alone, not where an entry is taken out
          directAccount?: null;
          paymentAmountAlgo?: RepaymentRule;
        };
      answer: object;
    };
  }
}

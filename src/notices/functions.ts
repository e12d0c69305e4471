import type { Many } from "../core/values.ts";

/** Personal, of the system, or an event. */
export type Category = "U" | "S" | "N";

/** Other people and companies have a part in its texts. */
export interface Notice {
  id: string | number;
  nsType: Category;
  title?: string;
  message?: string;
  /** As it is shown. */
  startTime?: string;
  /** Read, unread or deleted. */
  viewStatus?: "Y" | "N" | "C";
  /** Name or address of a picture. */
  icon?: string;
  /** What it is about: see detail/ways.ts. */
  type?: string;
  /** Where it leads; what it holds depends on the type. */
  goValue?: unknown;
  description?: string;

  // The transaction behind it
  transId?: string;
  productCode?: string;
  productId?: string | number;
  productCategoryCode?: string;
}

/** How many notices are unread, as the bank says with every answer about them. */
export interface Unread {
  notifyUnview?: string | number;
  nsUnvew?: Many<{ dataType?: string; dataValue?: string | number }>;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getNotificationSticky: {
      ask: {
        id?: string | number | null;
        nsType?: string | null;
        isPriority?: unknown;
        rowNumber?: number | "";
        userId?: string | number;
        /** Who has signed in here last: they have counts before they sign in. */
        user?: string | null;
      };
      answer: Unread & { notificationStickies?: Many<Notice> };
    };
    updateUserViewStatus: {
      ask: {
        ids: { dataType: string; dataValue: string | number }[];
        status: "Y" | "C";
        nsType?: string;
        userId?: string;
        userName?: string | number;
      };
      answer: Unread;
    };

    resendMail4ConfirmBuying: { ask: object; answer: object };
  }
}

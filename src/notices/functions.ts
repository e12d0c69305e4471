import type { Many } from "../core/values.ts";

/** The kind of a notice: "U" personal, "S" of the system, "N" an event. */
export type Category = "U" | "S" | "N";

/** A notice as the bank sends it. Other customers and companies may have written part of its texts. */
export interface Notice {
  id: string | number;
  nsType: Category;
  title?: string;
  message?: string;
  /** Already formatted for the customer. */
  startTime?: string;
  /** "Y" read, "N" unread, "C" deleted. */
  viewStatus?: "Y" | "N" | "C";
  /** File name or https address of a picture. */
  icon?: string;
  /** Says what the notice is about: `detail/destinations.ts` lists the types. */
  type?: string;
  /** Says where the notice leads, in a form that depends on `type`. */
  goValue?: unknown;
  description?: string;

  // The transaction that the notice is about
  transId?: string;
  productCode?: string;
  productId?: string | number;
  productCategoryCode?: string;
}

/** How many notices are unread, in all and by category. Every answer about notices has these fields. */
export interface Unread {
  notifyUnview?: string | number;
  nsUnvew?: Many<{ dataType?: string; dataValue?: string | number }>;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getNotificationSticky: {
      request: {
        id?: string | number | null;
        nsType?: string | null;
        isPriority?: unknown;
        rowNumber?: number | "";
        userId?: string | number;
        /** The last customer who signed in on this phone: the bank counts their notices before they sign in again. */
        user?: string | null;
      };
      answer: Unread & { notificationStickies?: Many<Notice> };
    };
    updateUserViewStatus: {
      request: {
        ids: { dataType: string; dataValue: string | number }[];
        status: "Y" | "C";
        nsType?: string;
        userId?: string;
        userName?: string | number;
      };
      answer: Unread;
    };

    resendMail4ConfirmBuying: { request: object; answer: object };
  }
}

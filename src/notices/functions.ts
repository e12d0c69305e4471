import type { OneOrMany } from "../core/values.ts";

/** "U": personal notices. "S": notices about the system. "N": events. */
export type NoticeCategory = "U" | "S" | "N";

/** A notice as the bank sends it. Other customers and companies may have written part of its texts. */
export interface Notice {
  id: string | number;
  nsType: NoticeCategory;
  title?: string;
  message?: string;
  /** The time as the customer reads it. */
  startTime?: string;
  /** "Y" read, "N" unread, "C" deleted. */
  viewStatus?: "Y" | "N" | "C";
  /** File name or https address of a picture. */
  icon?: string;
  /** What the notice is about. `detail/destinations.ts` lists the types. */
  type?: string;
  /** Where the notice leads. The form depends on `type`. */
  goValue?: unknown;
  description?: string;

  // The transaction that the notice is about
  transId?: string;
  productCode?: string;
  productId?: string | number;
  productCategoryCode?: string;
}

/** The counts of unread notices. Every answer about notices has these fields. */
export interface UnreadCounts {
  /** The total. */
  notifyUnview?: string | number;
  /** The count of each category. */
  nsUnvew?: OneOrMany<{ dataType?: string; dataValue?: string | number }>;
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
      answer: UnreadCounts & { notificationStickies?: OneOrMany<Notice> };
    };
    updateUserViewStatus: {
      request: {
        ids: { dataType: string; dataValue: string | number }[];
        status: "Y" | "C";
        nsType?: string;
        userId?: string;
        userName?: string | number;
      };
      answer: UnreadCounts;
    };

    resendMail4ConfirmBuying: { request: object; answer: object };
  }
}

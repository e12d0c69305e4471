import type { OneOrMany } from "../../core/values.ts";

/** A friend who has registered with the customer's code. */
export interface Friend {
  inviteTimeCreate?: string;
  primaryPhone?: string;
  fullName?: string;
  /** In đồng. Empty while the friend has only registered. */
  bonus?: string | number;
  /** The address of the picture for the state of the reward. */
  bonusStatusImage?: string;
  /** The address of the picture for where the friend came from. */
  fromSystemImage?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Gets the customer's own code: their user name until they change it, which they can do once. */
    getStatusEditable: { request: object; answer: { editable?: boolean; UserInviteCode?: string } };
    /** Gets who has invited the customer to the wallet, and who to this app. */
    getInviteUserInfo: { request: object; answer: { infoUserInvite?: string; infoUserInviteMRV?: string } };
    editInviteCode: { request: { inviteCode: string }; answer: object };
    addUserInvite: {
      request: { userName: string | number; userMobile: string; inviteCustId: string; inviteUniqueValue: unknown };
      answer: object;
    };
    sendRequestInvite: { request: { mobilePhone: string }; answer: object };
    getInfoInviteByUser: {
      request: { fromDate: string; toDate: string };
      answer: {
        registered?: string | number;
        paid?: string | number;
        totalBonus?: string | number;
        listInvitedUser?: OneOrMany<Friend>;
      };
    };
  }
}

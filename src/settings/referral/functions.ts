import type { Many } from "../../core/values.ts";

/** A friend who has registered with the customer's code. */
export interface Friend {
  inviteTimeCreate?: string;
  primaryPhone?: string;
  fullName?: string;
  /** In đồng. Empty while the friend has only registered. */
  bonus?: string | number;
  /** Addresses of the pictures for how far the reward is, and where the friend came from. */
  bonusStatusImage?: string;
  fromSystemImage?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** The own code: the user's name until it has been changed, which may happen once. */
    getStatusEditable: { ask: object; answer: { editable?: boolean; UserInviteCode?: string } };
    /** Who has brought the customer to the wallet, and who to this app. */
    getInviteUserInfo: { ask: object; answer: { infoUserInvite?: string; infoUserInviteMRV?: string } };
    editInviteCode: { ask: { inviteCode: string }; answer: object };
    addUserInvite: {
      ask: { userName: string | number; userMobile: string; inviteCustId: string; inviteUniqueValue: unknown };
      answer: object;
    };
    sendRequestInvite: { ask: { mobilePhone: string }; answer: object };
    getInfoInviteByUser: {
      ask: { fromDate: string; toDate: string };
      answer: {
        registered?: string | number;
        paid?: string | number;
        totalBonus?: string | number;
        listInvitedUser?: Many<Friend>;
      };
    };
  }
}

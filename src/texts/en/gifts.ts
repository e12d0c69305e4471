import type { gifts as vietnamese } from "../vi/gifts.ts";

export const gifts: Record<keyof typeof vietnamese, string> = {
  "gift.accountNotEwallet": "Account not registered",
  "gift.accountReceiver": "Recipient's phone number",
  "gift.addListUser": "Add to the gift list",
  "gift.giveAGift": "gift",
  "gift.imgGift": "Card design",
  "gift.importAccountReceiver": "Enter the phone number",
  "gift.importAmount": "Enter the gift amount",
  "gift.importMessage": "Enter/select wishes <span>(Maximum {0} characters)</span>",
  "gift.listPhoneNumber": "Phone numbers that receive the gift",
  "gift.maxSelectPhone": "Please select no more than 20 phone numbers to receive money",
  "gift.messGift": "Wishes",
  "gift.placeholderMessage": "Enter or select wishes",
  "gift.selectImg": "Select a card type",
  "gift.title.page1": "Select recipients",
  "gift.title.page2": "Select gift amount",
  "gift.title.page3": "Select a card",
  "gift.title.page4": "Select wishes",
  "gift.userGift": "Gift recipients",
};

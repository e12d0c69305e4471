import { popUp } from "../../screen/layers/dialogs.ts";
import { openHome } from "../../screen/pages/home.ts";
import { getText } from "../../texts/texts.ts";
import { type CardPickerRules, isActivated, noCardText } from "./cards.ts";

const DEFAULT_RULES: CardPickerRules = {
  offersPreferred: () => false,
  fetchesUnlisted: false,
  startsWithFirst: false,
  showNoCard: (cards) => popUp(getText(noCardText(cards)), { handler: openHome }),
};

const showNoCard = () => popUp(getText("auto_payment.nullCard"), { label: getText("common.backHome"), handler: openHome });

/** The rules for the choice of a credit card, by how the customer got to the form. */
export const CARD_PICKER_RULES = {
  // On the screen that shows the whole transaction book. `replacedPayee`: the customer changes an entry from a bill to a card
  newPayee: { ...DEFAULT_RULES, startsWithFirst: true, label: "description" },
  replacedPayee: { ...DEFAULT_RULES, startsWithFirst: true, label: "cardMask" },
  openedByNative: { ...DEFAULT_RULES, startsWithFirst: true, label: "cardMask", offersPreferred: () => true, showNoCard },
  savedCard: { ...DEFAULT_RULES, offersPreferred: isActivated, showNoCard, unconfirmedText: "auto_payment.connectFalse" },
  // On the screen that shows only credit cards
  cardsOnlyNew: DEFAULT_RULES,
  cardsOnlySaved: { ...DEFAULT_RULES, fetchesUnlisted: true },
} satisfies Record<string, CardPickerRules>;

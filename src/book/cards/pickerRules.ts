import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { getText } from "../../texts/texts.ts";
import { type CardPickerRules, isActivated, noCardText } from "./cards.ts";

const DEFAULT_RULES: CardPickerRules = {
  keepsNamed: () => false,
  looksUp: false,
  startsWithFirst: false,
  tellNone: (all) => popUp(getText(noCardText(all)), { handler: loadHome }),
};

const showNoCard = () => popUp(getText("auto_payment.nullCard"), { label: getText("common.backHome"), handler: loadHome });

/** The rules for the choice of a card, by how the customer got to the form. */
export const CARD_PICKER_RULES = {
  // In the whole book: for a new payee, in place of an entry's biller, for a card that native names, and for a card's entry
  added: { ...DEFAULT_RULES, startsWithFirst: true, label: "description" },
  switchedTo: { ...DEFAULT_RULES, startsWithFirst: true, label: "cardMask" },
  named: { ...DEFAULT_RULES, startsWithFirst: true, label: "cardMask", keepsNamed: () => true, tellNone: showNoCard },
  edited: { ...DEFAULT_RULES, keepsNamed: isActivated, tellNone: showNoCard, unconfirmed: "auto_payment.connectFalse" },
  // On the screen that shows only credit cards
  addedAlone: DEFAULT_RULES,
  editedAlone: { ...DEFAULT_RULES, looksUp: true },
} satisfies Record<string, CardPickerRules>;

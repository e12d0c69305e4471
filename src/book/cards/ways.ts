import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/home.ts";
import { getText } from "../../texts/texts.ts";
import { type CardWay, isActivated, whyNone } from "./cards.ts";

const USUAL: CardWay = {
  keepsNamed: () => false,
  looksUp: false,
  startsWithFirst: false,
  tellNone: (all) => popUp(getText(whyNone(all)), { handler: loadHome }),
};

const sayNone = () => popUp(getText("auto_payment.nullCard"), { label: getText("common.backHome"), handler: loadHome });

/** The ways on which a customer comes to choose a card. */
export const CARD_WAYS = {
  // In the whole book: as a new payee, in place of an entry's biller, named by native, and by its entry
  added: { ...USUAL, startsWithFirst: true, label: "description" },
  switchedTo: { ...USUAL, startsWithFirst: true, label: "cardMask" },
  named: { ...USUAL, startsWithFirst: true, label: "cardMask", keepsNamed: () => true, tellNone: sayNone },
  edited: { ...USUAL, keepsNamed: isActivated, tellNone: sayNone, unconfirmed: "auto_payment.connectFalse" },
  // On the screen that is about cards alone
  addedAlone: USUAL,
  editedAlone: { ...USUAL, looksUp: true },
} satisfies Record<string, CardWay>;

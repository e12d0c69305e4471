import { escapeText } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Instruction, withInstruction } from "../automatic.ts";
import { type Book, CARD_REPAYMENT, isCard, othersFor } from "../book.ts";
import { tellOutcome, typedCode } from "../formParts.ts";
import type { Biller, BookEntry, Card, SaveStatus } from "../functions.ts";
import { showSaved } from "../list/list.ts";
import type { EntryToSave } from "../save.ts";
import { changePayee } from "./change.ts";
import type { PayeeForm } from "./form.ts";

/** Keeps the payee as the form has it, with what the bank is to do for it. */
export function savePayee(form: PayeeForm): void {
  const { biller, entry, own, automatic, visit, book, page } = form;
  if (!biller) return popUp(getText("auto_payment.selectServiceTranfer"));
  const isForCard = biller.providerCode === CARD_REPAYMENT;
  const card = isForCard ? form.card : undefined;
  const code = typedCode(`${page}_code`);
  if (isForCard && !card) {
    return popUp(say("Quý khách vui lòng chọn số thẻ đăng ký ủy thác.", "Please choose the card to register."));
  }
  // What the bank does for a card can be said by one entry alone
  if (isForCard && othersFor(book, card?.cardId, entry).length > 0) return popUp(sayTwice(entry?.inputValue === card?.cardId));
  if (!isForCard && !code) return popUp(getText("auto_payment.codeTranferNull"));
  const leave = visit.here(() => showSaved(book, "TT"));
  withInstruction(automatic, async (instruction) => {
    const wanted = card ? cardEntry(book, biller, card, instruction, entry) : billEntry(biller, code, instruction, entry);
    if (entry && isSame(wanted, instruction, entry)) return popUp(getText("auto_payment.notInfoChange"));
    const outcome = await changePayee(book, { wanted, terms: instruction, card, entry, entryCard: own.card });
    tellOutcome(outcome, Boolean(entry), leave);
  });
}

const sayTwice = (isItsOwn: boolean) =>
  isItsOwn
    ? say(
        "Thẻ này có nhiều mục trong danh bạ giao dịch. Quý khách vui lòng xóa bớt, chỉ giữ lại một mục.",
        "This card is in your transaction contacts more than once. Please delete all but one of them.",
      )
    : say(
        "Thẻ này đã có trong danh bạ giao dịch. Quý khách vui lòng sửa thẻ ở đó.",
        "This card is in your transaction contacts already. Please edit it there.",
      );

function billEntry(biller: Biller, code: string, instruction: Instruction, entry?: BookEntry): EntryToSave {
  const saveStatus = statusOf(instruction, "SO");
  const scheduleType = saveStatus === "S" ? undefined : "MONTH";
  return { productCode: biller.providerCode, inputValue: code, saveStatus, scheduleType, ...namesOf(biller, entry) };
}

function cardEntry(
  { screen }: Book,
  biller: Biller,
  { cardId, cardMask }: Card,
  instruction: Instruction,
  entry?: BookEntry,
): EntryToSave {
  const { isAutomatic, rule } = instruction;
  const { without, scheduleType } = screen.cards;
  const saveStatus = statusOf(instruction, "CO");
  return {
    productCode: CARD_REPAYMENT,
    inputValue: cardId,
    objectValue: cardMask,
    saveStatus,
    // Beside what the bank is to do, only a new entry says when and how much; a new order goes by its card alone
    ...((!entry || saveStatus === "RD") && { scheduleType }),
    ...((!entry || isAutomatic) && { lastValue: rule }),
    ...(!entry && !isAutomatic && without),
    ...((entry || !isAutomatic) && biller.providerName && namesOf(biller, entry)),
  };
}

/** An entry may know its biller by another code than its product's, which it keeps. */
const namesOf = ({ providerCode, providerName, billType = "" }: Biller, entry?: BookEntry) => ({
  providerCode: (entry?.productCode === providerCode && entry.providerCode) || providerCode,
  providerName,
  billType,
});

const statusOf = ({ isAutomatic, isReminded }: Instruction, automatic: SaveStatus): SaveStatus =>
  isAutomatic ? automatic : isReminded ? "RD" : "S";

/** A card is always written again: the bank's order for it may have been changed elsewhere. */
const isSame = (wanted: EntryToSave, { source }: Instruction, entry: BookEntry): boolean =>
  !isCard(entry) &&
  wanted.productCode === entry.productCode &&
  wanted.inputValue === escapeText(entry.inputValue) &&
  wanted.saveStatus === entry.saveStatus &&
  (wanted.saveStatus !== "SO" || source?.sourceObjectNumber === entry.sourceValue);

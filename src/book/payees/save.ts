import { escapeText } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Instruction, readInstruction } from "../automaticOptions.ts";
import { type Book, CARD_REPAYMENT, isCardEntry, otherEntriesOfCard } from "../book.ts";
import { readCode, showOutcome } from "../formParts.ts";
import type { Biller, BookEntry, Card, SaveStatus } from "../functions.ts";
import { returnToList } from "../list/list.ts";
import type { EntryToSave } from "../save.ts";
import { savePayeeAndRepayment } from "./change.ts";
import type { PayeeForm } from "./form.ts";

/** Saves the payee on the form, with its reminder or automatic payment. If something is missing, tells the customer instead. */
export function savePayee(form: PayeeForm): void {
  const { biller, entry, own, automatic, visit, book, page } = form;
  if (!biller) return popUp(getText("auto_payment.selectServiceTranfer"));
  const isForCard = biller.providerCode === CARD_REPAYMENT;
  const card = isForCard ? form.card : undefined;
  const code = readCode(`${page}_code`);
  if (isForCard && !card) {
    return popUp(say("Quý khách vui lòng chọn số thẻ đăng ký ủy thác.", "Please choose the card to register."));
  }
  // Only one entry can say what the bank does for a card
  if (isForCard && otherEntriesOfCard(book, card?.cardId, entry).length > 0)
    return popUp(duplicateCardText(entry?.inputValue === card?.cardId));
  if (!isForCard && !code) return popUp(getText("auto_payment.codeTranferNull"));
  const goToList = visit.here(() => returnToList(book, "TT"));
  readInstruction(automatic, async (instruction) => {
    const wanted = card ? makeCardEntry(book, biller, card, instruction, entry) : makeBillEntry(biller, code, instruction, entry);
    if (entry && isUnchanged(wanted, instruction, entry)) return popUp(getText("auto_payment.notInfoChange"));
    const outcome = await savePayeeAndRepayment(book, { wanted, terms: instruction, card, entry, entryCard: own.card });
    showOutcome(outcome, Boolean(entry), goToList);
  });
}

const duplicateCardText = (isItsOwn: boolean) =>
  isItsOwn
    ? say(
        "Thẻ này có nhiều mục trong danh bạ giao dịch. Quý khách vui lòng xóa bớt, chỉ giữ lại một mục.",
        "This card is in your transaction contacts more than once. Please delete all but one of them.",
      )
    : say(
        "Thẻ này đã có trong danh bạ giao dịch. Quý khách vui lòng sửa thẻ ở đó.",
        "This card is in your transaction contacts already. Please edit it there.",
      );

function makeBillEntry(biller: Biller, code: string, instruction: Instruction, entry?: BookEntry): EntryToSave {
  const saveStatus = saveStatusOf(instruction, "SO");
  const scheduleType = saveStatus === "S" ? undefined : "MONTH";
  return { productCode: biller.providerCode, inputValue: code, saveStatus, scheduleType, ...billerNames(biller, entry) };
}

function makeCardEntry(
  { screen }: Book,
  biller: Biller,
  { cardId, cardMask }: Card,
  instruction: Instruction,
  entry?: BookEntry,
): EntryToSave {
  const { isAutomatic, rule } = instruction;
  const { without, scheduleType } = screen.cards;
  const saveStatus = saveStatusOf(instruction, "CO");
  return {
    productCode: CARD_REPAYMENT,
    inputValue: cardId,
    objectValue: cardMask,
    saveStatus,
    // A changed entry says when only with a reminder, and how much only with a repayment. A new one with a repayment names no biller
    ...((!entry || saveStatus === "RD") && { scheduleType }),
    ...((!entry || isAutomatic) && { lastValue: rule }),
    ...(!entry && !isAutomatic && without),
    ...((entry || !isAutomatic) && biller.providerName && billerNames(biller, entry)),
  };
}

/** Returns the fields that name the biller. An entry keeps the biller's code that it has, which may differ from its product's. */
const billerNames = ({ providerCode, providerName, billType = "" }: Biller, entry?: BookEntry) => ({
  providerCode: (entry?.productCode === providerCode && entry.providerCode) || providerCode,
  providerName,
  billType,
});

const saveStatusOf = ({ isAutomatic, isReminded }: Instruction, automatic: SaveStatus): SaveStatus =>
  isAutomatic ? automatic : isReminded ? "RD" : "S";

/** True when saving would change nothing. Never for a card: its repayment may have been changed elsewhere. */
const isUnchanged = (wanted: EntryToSave, { source }: Instruction, entry: BookEntry): boolean =>
  !isCardEntry(entry) &&
  wanted.productCode === entry.productCode &&
  wanted.inputValue === escapeText(entry.inputValue) &&
  wanted.saveStatus === entry.saveStatus &&
  (wanted.saveStatus !== "SO" || source?.sourceObjectNumber === entry.sourceValue);

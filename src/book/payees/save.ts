import { escapeText } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Instruction, readInstruction } from "../automaticOptions.ts";
import { type Book, CARD_REPAYMENT, isCardEntry, otherEntriesOfCard } from "../book.ts";
import { readCode, showSaveOutcome } from "../formParts.ts";
import type { BookEntry, Card, Provider, SaveStatus } from "../functions.ts";
import { returnToList } from "../list/list.ts";
import type { EntryToSave } from "../save.ts";
import { savePayeeAndRepayment } from "./change.ts";
import type { PayeeForm } from "./form.ts";

/** Checks the form, saves its payee and automatic payment, and shows the outcome. Then opens the list if anything may have changed. */
export function savePayee(form: PayeeForm): void {
  const { provider, entry, initialPayee, automatic, visit, book, page } = form;
  if (!provider) return popUp(getText("auto_payment.selectServiceTranfer"));
  const isForCard = provider.providerCode === CARD_REPAYMENT;
  const card = isForCard ? form.card : undefined;
  const code = readCode(`${page}_code`);
  if (isForCard && !card) {
    return popUp(say("Quý khách vui lòng chọn số thẻ đăng ký ủy thác.", "Please choose the card to register."));
  }
  // Two entries for one card could contradict each other
  if (isForCard && otherEntriesOfCard(book, card?.cardId, entry).length > 0)
    return popUp(duplicateCardText(entry?.inputValue === card?.cardId));
  if (!isForCard && !code) return popUp(getText("auto_payment.codeTranferNull"));
  const goToList = visit.unlessLeft(() => returnToList(book, "TT"));
  readInstruction(automatic, async (instruction) => {
    const newEntry = card
      ? makeCardEntry(book, provider, card, instruction, entry)
      : makeBillEntry(provider, code, instruction, entry);
    if (entry && isUnchanged(newEntry, instruction, entry)) return popUp(getText("auto_payment.notInfoChange"));
    const outcome = await savePayeeAndRepayment(book, {
      newEntry,
      instruction,
      newCard: card,
      oldEntry: entry,
      oldCard: initialPayee.card,
    });
    showSaveOutcome(outcome, Boolean(entry), goToList);
  });
}

const duplicateCardText = (isSavedCard: boolean) =>
  isSavedCard
    ? say(
        "Thẻ này có nhiều mục trong danh bạ giao dịch. Quý khách vui lòng xóa bớt, chỉ giữ lại một mục.",
        "This card is in your transaction contacts more than once. Please delete all but one of them.",
      )
    : say(
        "Thẻ này đã có trong danh bạ giao dịch. Quý khách vui lòng sửa thẻ ở đó.",
        "This card is in your transaction contacts already. Please edit it there.",
      );

function makeBillEntry(provider: Provider, code: string, instruction: Instruction, entry?: BookEntry): EntryToSave {
  const saveStatus = saveStatusOf(instruction, "SO");
  const scheduleType = saveStatus === "S" ? undefined : "MONTH";
  return { productCode: provider.providerCode, inputValue: code, saveStatus, scheduleType, ...providerFields(provider, entry) };
}

function makeCardEntry(
  { screen }: Book,
  provider: Provider,
  { cardId, cardMask }: Card,
  instruction: Instruction,
  entry?: BookEntry,
): EntryToSave {
  const { isAutomatic, rule } = instruction;
  const { fieldsWithoutRepayment, scheduleType } = screen.cardRules;
  const saveStatus = saveStatusOf(instruction, "CO");
  return {
    productCode: CARD_REPAYMENT,
    inputValue: cardId,
    objectValue: cardMask,
    saveStatus,
    // The bank takes a changed entry's schedule only with a reminder, and its rule only with a repayment
    ...((!entry || saveStatus === "RD") && { scheduleType }),
    ...((!entry || isAutomatic) && { lastValue: rule }),
    ...(!entry && !isAutomatic && fieldsWithoutRepayment),
    ...((entry || !isAutomatic) && provider.providerName && providerFields(provider, entry)),
  };
}

/** Returns the fields that name the provider. A saved entry keeps its own code of the provider, which may differ from `productCode`. */
const providerFields = ({ providerCode, providerName, billType = "" }: Provider, entry?: BookEntry) => ({
  providerCode: (entry?.productCode === providerCode && entry.providerCode) || providerCode,
  providerName,
  billType,
});

const saveStatusOf = ({ isAutomatic, isReminded }: Instruction, automatic: SaveStatus): SaveStatus =>
  isAutomatic ? automatic : isReminded ? "RD" : "S";

/** True when saving would change nothing. For a card always false, as its repayment may have been changed elsewhere. */
const isUnchanged = (newEntry: EntryToSave, { source }: Instruction, entry: BookEntry): boolean =>
  !isCardEntry(entry) &&
  newEntry.productCode === entry.productCode &&
  newEntry.inputValue === escapeText(entry.inputValue) &&
  newEntry.saveStatus === entry.saveStatus &&
  (newEntry.saveStatus !== "SO" || source?.sourceObjectNumber === entry.sourceValue);

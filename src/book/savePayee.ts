import { escape as escapeText } from "../core/values.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText, say } from "../texts/texts.ts";
import { type Instruction, withInstruction } from "./automatic.ts";
import { type Book, CARD_REPAYMENT, isCard } from "./book.ts";
import { tellSaved, typedCode } from "./formParts.ts";
import type { Biller, BookEntry, Card, SaveStatus } from "./functions.ts";
import { showSaved } from "./list.ts";
import type { PayeeForm } from "./payeeForm.ts";
import { cancelRepayment, registerRepayment } from "./repayment.ts";
import { admitEnd, type EntryToSave, saveEntry } from "./save.ts";

/** Keeps the payee as the form has it, with what the bank is to do for it. */
export function savePayee(form: PayeeForm): void {
  const { biller, card, entry, automatic, visit, book, page } = form;
  if (!biller) return popUp(getText("auto_payment.selectServiceTranfer"));
  const isForCard = biller.providerCode === CARD_REPAYMENT;
  const code = typedCode(`${page}_code`);
  if (isForCard && !card) {
    return popUp(say("Quý khách vui lòng chọn số thẻ đăng ký ủy thác.", "Please choose the card to register."));
  }
  if (!isForCard && !code) return popUp(getText("auto_payment.codeTranferNull"));
  const leave = visit.here(() => showSaved(book, "TT"));
  withInstruction(automatic, async (instruction) => {
    const wanted = isForCard && card ? cardEntry(book, biller, card, instruction) : billEntry(biller, code, instruction);
    if (entry && isSame(wanted, instruction, entry)) return popUp(getText("auto_payment.notInfoChange"));
    const outcome = await save(book, wanted, instruction, isForCard ? card : undefined, entry);
    if (outcome === "saved") tellSaved(Boolean(entry), leave);
    if (outcome === "ended") leave();
  });
}

function billEntry({ providerCode, providerName, billType = "" }: Biller, code: string, instruction: Instruction): EntryToSave {
  const saveStatus = statusOf(instruction, "SO");
  const scheduleType = saveStatus === "S" ? undefined : "MONTH";
  return { productCode: providerCode, inputValue: code, saveStatus, scheduleType, providerCode, providerName, billType };
}

function cardEntry({ screen }: Book, biller: Biller, { cardId, cardMask }: Card, instruction: Instruction): EntryToSave {
  const { ruleWithout = instruction.rule, scheduleType } = screen.cards;
  const { providerCode, providerName, billType = "" } = biller;
  return {
    productCode: CARD_REPAYMENT,
    inputValue: cardId,
    objectValue: cardMask,
    saveStatus: statusOf(instruction, "CO"),
    scheduleType,
    lastValue: instruction.isAutomatic ? instruction.rule : ruleWithout,
    ...{ providerCode, providerName, billType },
  };
}

const statusOf = ({ isAutomatic, isReminded }: Instruction, automatic: SaveStatus): SaveStatus =>
  isAutomatic ? automatic : isReminded ? "RD" : "S";

/** A card is always written again: the bank's order for it may have been changed elsewhere. */
const isSame = (wanted: EntryToSave, { source }: Instruction, entry: BookEntry): boolean =>
  !isCard(entry) &&
  wanted.productCode === entry.productCode &&
  wanted.inputValue === escapeText(entry.inputValue) &&
  wanted.saveStatus === entry.saveStatus &&
  (wanted.saveStatus !== "SO" || source?.sourceObjectNumber === entry.sourceValue);

/**
 * The bank's order for a card and the entry that shows it change together: neither may say what the other doesn't do. When the
 * earlier card's order has ended and the rest fails, the entry at least says so.
 */
async function save(
  book: Book,
  wanted: EntryToSave,
  instruction: Instruction,
  card?: Card,
  entry?: BookEntry,
): Promise<"saved" | "ended" | "failed"> {
  const earlier = entry && isCard(entry) ? entry : undefined;
  const isRepaid = card && instruction.isAutomatic;
  const ends = earlier && !(isRepaid && card.cardId === earlier.inputValue);
  if (ends && !(await cancelRepayment(book, earlier))) return "failed";
  const order = isRepaid && (await registerRepayment(book, card, instruction, Boolean(earlier)));
  const saved = order || !isRepaid ? await saveEntry(book, wanted, instruction.source, entry) : undefined;
  if (saved?.isDone) return "saved";
  // Without an answer, the entry may have been written
  if (saved && !saved.answer) return "failed";
  if (order === "new") await cancelRepayment(book, { inputValue: card?.cardId });
  return ends && earlier.saveStatus === "CO" && (await admitEnd(book, earlier)).isDone ? "ended" : "failed";
}

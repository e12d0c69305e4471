import { escape as escapeText } from "../core/values.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText, say } from "../texts/texts.ts";
import { type Instruction, withInstruction } from "./automatic.ts";
import { CARD_REPAYMENT, isCard } from "./book.ts";
import type { Biller, Card, SaveStatus } from "./functions.ts";
import { showSaved } from "./list.ts";
import type { PayeeForm } from "./payeeForm.ts";
import { typedCode } from "./picks.ts";
import { cancelRepayment, registerRepayment } from "./repayment.ts";
import { admitEnd, saveEntry } from "./save.ts";

/** Keeps the payee as the form has it, with what the bank is to do for it. */
export function savePayee(form: PayeeForm): void {
  const { biller, card, entry, automatic, visit, book, page } = form;
  if (!biller) return popUp(getText("auto_payment.selectServiceTranfer"));
  const leave = visit.here(() => showSaved(book, "TT"));
  const told = (isSaved: boolean) => {
    if (isSaved) popUp(getText(entry ? "auto_payment.saveContactTrans" : "auto_payment.addSuccess"), { handler: leave });
  };
  if (biller.providerCode === CARD_REPAYMENT) {
    if (!card) return popUp(say("Quý khách vui lòng chọn số thẻ đăng ký ủy thác.", "Please choose the card to register."));
    return withInstruction(automatic, (instruction) => void saveCard(form, biller, card, instruction, leave).then(told));
  }
  const code = typedCode(`${page}_code`);
  if (!code) return popUp(getText("auto_payment.codeTranferNull"));
  withInstruction(automatic, (instruction) => void saveBill(form, biller, code, instruction).then(told));
}

async function saveBill({ book, entry }: PayeeForm, biller: Biller, code: string, instruction: Instruction): Promise<boolean> {
  const saveStatus = statusOf(instruction, "SO");
  const { providerCode, providerName, billType = "" } = biller;
  const isSame =
    entry?.productCode === providerCode &&
    escapeText(entry.inputValue) === code &&
    entry.saveStatus === saveStatus &&
    (saveStatus !== "SO" || entry.sourceValue === instruction.source?.sourceObjectNumber);
  if (isSame) {
    popUp(getText("auto_payment.notInfoChange"));
    return false;
  }
  // The entry has been a card's
  if (entry?.saveStatus === "CO" && !(await cancelRepayment(book, entry))) return false;
  const scheduleType = saveStatus === "S" ? undefined : "MONTH";
  const saved = { productCode: providerCode, inputValue: code, saveStatus, scheduleType, providerCode, providerName, billType };
  return saveEntry(book, saved, instruction.source, entry);
}

/** The bank's order for the card and the entry that shows it change together: neither may say what the other doesn't do. */
async function saveCard(
  { book, entry }: PayeeForm,
  { providerCode, providerName, billType = "" }: Biller,
  card: Card,
  instruction: Instruction,
  leave: () => void,
): Promise<boolean> {
  const { isAutomatic, rule, source } = instruction;
  const { ruleWithout = rule, scheduleType } = book.screen.cards;
  const earlier = entry && isCard(entry) ? entry : undefined;
  const ends = earlier && (!isAutomatic || earlier.inputValue !== card.cardId);
  if (ends && !(await cancelRepayment(book, earlier))) return false;

  const order = isAutomatic ? await registerRepayment(book, card, instruction, Boolean(earlier)) : undefined;
  if (isAutomatic && !order) {
    if (ends && earlier.saveStatus === "CO" && (await admitEnd(book, earlier))) leave();
    return false;
  }
  const saved = await saveEntry(
    book,
    {
      productCode: CARD_REPAYMENT,
      inputValue: card.cardId,
      objectValue: card.cardMask,
      saveStatus: statusOf(instruction, "CO"),
      scheduleType,
      lastValue: isAutomatic ? rule : ruleWithout,
      ...{ providerCode, providerName, billType },
    },
    source,
    entry,
  );
  if (!saved && order === "new") await cancelRepayment(book, { inputValue: card.cardId });
  return saved;
}

const statusOf = ({ isAutomatic, isReminded }: Instruction, automatic: SaveStatus): SaveStatus =>
  isAutomatic ? automatic : isReminded ? "RD" : "S";

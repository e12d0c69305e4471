import { hasForbiddenText, hasPhoneLength, isNumber } from "../../core/checks.ts";
import { escapeText, removeUnicode } from "../../core/values.ts";
import { clearElement, readAmountField, readFieldForBank } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Instruction, isAutomaticOn, readInstruction } from "../automaticOptions.ts";
import { beginChange } from "../change.ts";
import { showOutcome } from "../formParts.ts";
import { returnToList } from "../list/list.ts";
import { type EntryToSave, saveEntry } from "../save.ts";
import type { BeneficiaryForm } from "./form.ts";
import { baseCodeOf, beneficiaryKindOf } from "./kinds.ts";
import { readNumber } from "./lookUp.ts";

/** Saves the beneficiary on the form, with a monthly transfer if the customer wants one. If something is missing, tells them instead. */
export function saveBeneficiary(form: BeneficiaryForm): void {
  const { entry, automatic, visit, book, page } = form;
  // A field tidies its value when it loses the focus
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const problem = findProblem(form);
  if (problem) return popUp(getText(problem));
  const message = readFieldForBank(`#${page}_message`);
  const amount = readAmountField(`#${page}_amount`);
  if (isAutomaticOn(automatic)) {
    if (!(amount > 0)) return popUp(getText("auto_payment.importAmountNull"));
    if (!message) return popUp(getText("auto_payment.importMessNull"));
    if (hasForbiddenText(message.toLowerCase())) {
      return popUp(getText("validate.perniciousCode"), { handler: () => clearElement(`#${page}_message`) });
    }
  }
  const goToList = visit.here(() => returnToList(book, "CT"));
  const wanted = readBeneficiary(form);
  const transfer = { transferDay: String(form.day), transferAmount: amount, message };
  readInstruction(automatic, async (instruction) => {
    beginChange();
    const saved = await saveEntry(
      book,
      { ...wanted, ...monthlyTransferFields(transfer, instruction, Boolean(entry)) },
      instruction.source,
      entry,
    );
    showOutcome(saved, Boolean(entry), goToList);
  });
}

/** Returns the text on why the beneficiary can't be saved, if they can't. The name that belongs to the number must have been looked up. */
function findProblem(form: BeneficiaryForm): TextKey | undefined {
  const { product, entry, bank, holder } = form;
  const kind = product && beneficiaryKindOf(product);
  const number = readNumber(form);
  if (!kind) return "auto_payment.serviceTransfesMoneyNull";
  if (!number) return kind.missing[2];
  if (baseCodeOf(product.productCode) === "CT" && !entry && !hasPhoneLength(number)) return "auto_payment.phoneFalse";
  if (kind.bank === "found" && !isNumber(number)) return "auto_payment.numberATMFalse";
  if (kind.bank === "picked" && !bank) return "auto_payment.selectBankNull";
  if (!holder || (kind.bank === "found" && !holder.bankCode)) return "auto_payment.checkBefore";
}

/** Reads from the form whom the money goes to. */
function readBeneficiary(form: BeneficiaryForm): Omit<EntryToSave, "saveStatus"> {
  const { product, bank, holder } = form;
  const kind = product && beneficiaryKindOf(product);
  return {
    productCode: product?.productCode ?? "",
    inputValue: readNumber(form),
    objectValue: escapeText(holder?.name),
    benefitBankid: kind?.bank === "picked" ? bank?.benefitBankId : kind?.bank && holder?.bankCode,
    providerCode: "",
    providerName: "",
    billType: "",
  };
}

type MonthlyTransfer = Required<Pick<EntryToSave, "transferDay" | "transferAmount" | "message">>;

type MonthlyTransferFields = Pick<EntryToSave, "saveStatus" | "scheduleType" | keyof MonthlyTransfer>;

/** Returns the fields of the monthly transfer. If the customer wants none, empty values end the one that is stored. */
function monthlyTransferFields(
  transfer: MonthlyTransfer,
  { isAutomatic, source }: Instruction,
  isStored: boolean,
): MonthlyTransferFields {
  if (!isAutomatic) {
    const nothing = { transferAmount: "", transferDay: "", message: "", scheduleType: "" };
    return { saveStatus: "S", ...(isStored && nothing) };
  }
  const wanted = { saveStatus: "SO", ...transfer, scheduleType: "MONTH" } as const;
  if (!isStored) return { ...wanted, transferAmount: String(transfer.transferAmount) };
  // The core bank takes accents in a new order, but not in a changed one
  return source?.sourceType === "COREBANK" ? { ...wanted, message: removeUnicode(transfer.message) } : wanted;
}

import { hasForbiddenText, isNumber } from "../../core/checks.ts";
import { escapeText, removeAccents } from "../../core/values.ts";
import { clearElement, readAmountField, readFieldForBank } from "../../screen/fields/fields.ts";
import { blurTextField } from "../../screen/focus.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Instruction, isAutomaticOn, readInstruction } from "../automaticOptions.ts";
import { beginChange } from "../change.ts";
import { showSaveOutcome } from "../formParts.ts";
import { returnToList } from "../list/list.ts";
import { type EntryToSave, saveEntry } from "../save.ts";
import type { BeneficiaryForm } from "./form.ts";
import { beneficiaryKindOf } from "./kinds.ts";
import { readNumber } from "./lookUp.ts";

/** Checks the form and saves its beneficiary and monthly transfer. Shows the outcome, then opens the list if anything may have changed. */
export function saveBeneficiary(form: BeneficiaryForm): void {
  const { entry, automatic, visit, book, page } = form;
  // A field tidies its value when it loses the focus
  blurTextField();
  const problem = beneficiaryProblem(form);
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
  const goToList = visit.unlessLeft(() => returnToList(book, "CT"));
  const beneficiary = readBeneficiary(form);
  const transfer = { transferDay: String(form.day), transferAmount: amount, message };
  readInstruction(automatic, async (instruction) => {
    beginChange();
    const saved = await saveEntry(
      book,
      { ...beneficiary, ...monthlyTransferFields(transfer, instruction, Boolean(entry)) },
      instruction.source,
      entry,
    );
    showSaveOutcome(saved, Boolean(entry), goToList);
  });
}

/** Returns the text on why the beneficiary can't be saved, or undefined if they can. The number's holder must have been looked up. */
function beneficiaryProblem(form: BeneficiaryForm): TextKey | undefined {
  const { product, bank, holder } = form;
  const kind = product && beneficiaryKindOf(product);
  const number = readNumber(form);
  if (!kind) return "auto_payment.serviceTransfesMoneyNull";
  if (!number) return kind.missing[2];
  if (kind.bank === "found" && !isNumber(number)) return "auto_payment.numberATMFalse";
  if (kind.bank === "picked" && !bank) return "auto_payment.selectBankNull";
  if (!holder || (kind.bank === "found" && !holder.bankCode)) return "auto_payment.checkBefore";
}

/** Returns the fields that say whom the money goes to. */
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

/** Returns the fields of the monthly transfer. If the customer wants none, a changed entry gets empty values, which end the earlier one. */
function monthlyTransferFields(
  transfer: MonthlyTransfer,
  { isAutomatic, source }: Instruction,
  isEdit: boolean,
): MonthlyTransferFields {
  if (!isAutomatic) {
    const noTransfer = { transferAmount: "", transferDay: "", message: "", scheduleType: "" };
    return { saveStatus: "S", ...(isEdit && noTransfer) };
  }
  const fields = { saveStatus: "SO", ...transfer, scheduleType: "MONTH" } as const;
  if (!isEdit) return { ...fields, transferAmount: String(transfer.transferAmount) };
  // The core bank takes accents in a new transfer, but not in a changed one
  return source?.sourceType === "COREBANK" ? { ...fields, message: removeAccents(transfer.message) } : fields;
}

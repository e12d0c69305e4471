import { checkPerniciousCode, hasPhoneLength, isNumber } from "../../core/checks.ts";
import { escapeText, removeUnicode } from "../../core/values.ts";
import { amountOn, clearElement, textOn } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Instruction, isAutomaticOn, withInstruction } from "../automatic.ts";
import { beginChange } from "../change.ts";
import { tellOutcome } from "../formParts.ts";
import { showSaved } from "../list/list.ts";
import { type EntryToSave, saveEntry } from "../save.ts";
import type { BeneficiaryForm } from "./form.ts";
import { baseOf, kindOf } from "./kinds.ts";
import { typedNumber } from "./lookUp.ts";

/** Keeps the beneficiary as the form has them, with a monthly transfer if the customer wants one. */
export function saveBeneficiary(form: BeneficiaryForm): void {
  const { entry, automatic, visit, book, page } = form;
  // A field is tidied when it is left
  if (document.activeElement instanceof HTMLElement) document.activeElement.blur();
  const problem = problemWith(form);
  if (problem) return popUp(getText(problem));
  const message = textOn(`#${page}_message`);
  const amount = amountOn(`#${page}_amount`);
  if (isAutomaticOn(automatic)) {
    if (!(amount > 0)) return popUp(getText("auto_payment.importAmountNull"));
    if (!message) return popUp(getText("auto_payment.importMessNull"));
    if (checkPerniciousCode(message.toLowerCase())) {
      return popUp(getText("validate.perniciousCode"), { handler: () => clearElement(`#${page}_message`) });
    }
  }
  const leave = visit.here(() => showSaved(book, "CT"));
  const wanted = beneficiaryOf(form);
  const order = { transferDay: String(form.day), transferAmount: amount, message };
  withInstruction(automatic, async (instruction) => {
    beginChange();
    const saved = await saveEntry(book, { ...wanted, ...monthly(order, instruction, Boolean(entry)) }, instruction.source, entry);
    tellOutcome(saved, Boolean(entry), leave);
  });
}

/** Why the beneficiary can't be kept: the number must be that of the person whose name is shown. */
function problemWith(form: BeneficiaryForm): TextKey | undefined {
  const { product, entry, bank, holder } = form;
  const kind = product && kindOf(product);
  const number = typedNumber(form);
  if (!kind) return "auto_payment.serviceTransfesMoneyNull";
  if (!number) return kind.missing[2];
  if (baseOf(product.productCode) === "CT" && !entry && !hasPhoneLength(number)) return "auto_payment.phoneFalse";
  if (kind.bank === "found" && !isNumber(number)) return "auto_payment.numberATMFalse";
  if (kind.bank === "picked" && !bank) return "auto_payment.selectBankNull";
  if (!holder || (kind.bank === "found" && !holder.bankCode)) return "auto_payment.checkBefore";
}

function beneficiaryOf(form: BeneficiaryForm): Omit<EntryToSave, "saveStatus"> {
  const { product, bank, holder } = form;
  const kind = product && kindOf(product);
  return {
    productCode: product?.productCode ?? "",
    inputValue: typedNumber(form),
    objectValue: escapeText(holder?.name),
    benefitBankid: kind?.bank === "picked" ? bank?.benefitBankId : kind?.bank && holder?.bankCode,
    providerCode: "",
    providerName: "",
    billType: "",
  };
}

type Order = Required<Pick<EntryToSave, "transferDay" | "transferAmount" | "message">>;

type Monthly = Pick<EntryToSave, "saveStatus" | "scheduleType" | keyof Order>;

/** Without a monthly transfer, a stored one is taken back by empty values. */
function monthly(order: Order, { isAutomatic, source }: Instruction, isStored: boolean): Monthly {
  if (!isAutomatic) {
    const nothing = { transferAmount: "", transferDay: "", message: "", scheduleType: "" };
    return { saveStatus: "S", ...(isStored && nothing) };
  }
  const wanted = { saveStatus: "SO", ...order, scheduleType: "MONTH" } as const;
  if (!isStored) return { ...wanted, transferAmount: String(order.transferAmount) };
  // The core bank takes accents in a new order alone
  return source?.sourceType === "COREBANK" ? { ...wanted, message: removeUnicode(order.message) } : wanted;
}

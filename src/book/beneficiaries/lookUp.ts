import { hasSpecialCharacter } from "../../core/checks.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { readCode } from "../formParts.ts";
import type { AccountHolder, BeneficiaryForm } from "./form.ts";
import { beneficiaryKindOf } from "./kinds.ts";

/** Returns the beneficiary's number from the form, without spaces. */
export const readNumber = ({ page }: BeneficiaryForm): string => readCode(`${page}_number`).replaceAll(" ", "");

/** Asks the bank whose account, card or phone number is on the form. If something is missing or nobody is found, tells the customer. */
export function fetchHolder(form: BeneficiaryForm, onFound: (holder: AccountHolder) => void): void {
  const { visit, product, bank, entry } = form;
  const kind = product && beneficiaryKindOf(product);
  if (!kind) return popUp(getText("auto_payment.serviceTransfesMoneyNull"));
  const number = readNumber(form);
  if (kind.bank === "picked" && !bank) return popUp(getText("auto_payment.selectBankNull"));
  if (!number) return popUp(getText(kind.missing[entry ? 1 : 0]));
  if (hasSpecialCharacter(number)) return popUp(getText(kind.invalid));
  visit.ask(
    "validateInputValue",
    {
      header: { productCode: product.productCode, sourceType: "" },
      inputValue: number,
      ...(kind.bank === "picked" && { bankCode: bank?.benefitBankId }),
    },
    {
      topic: "holder",
      done({ objectName, bankName, bankCode }) {
        const isComplete = objectName && (kind.bank !== "found" || (bankName && bankCode));
        if (isComplete) onFound({ name: String(objectName), bankName, bankCode: String(bankCode ?? "") });
        else popUp(getText("auto_payment.nullInfoNN"));
      },
    },
  );
}

import { hasSpecialCharacter } from "../../core/checks.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { readCode } from "../formParts.ts";
import type { AccountHolder, BeneficiaryForm } from "./form.ts";
import { beneficiaryKindOf } from "./kinds.ts";

/** Reads the number on the form, without the spaces between its groups. */
export const readNumber = ({ page }: BeneficiaryForm): string => readCode(`${page}_number`).replaceAll(" ", "");

/** Asks the bank who owns the number on the form. If something is missing or no owner is found, tells the customer instead. */
export function fetchHolder(form: BeneficiaryForm, found: (holder: AccountHolder) => void): void {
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
      about: "holder",
      done({ objectName, bankName, bankCode }) {
        const isComplete = objectName && (kind.bank !== "found" || (bankName && bankCode));
        if (isComplete) found({ name: String(objectName), bankName, bankCode: String(bankCode ?? "") });
        else popUp(getText("auto_payment.nullInfoNN"));
      },
    },
  );
}

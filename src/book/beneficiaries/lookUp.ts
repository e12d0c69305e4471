import { checkSpecial } from "../../core/checks.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { typedCode } from "../formParts.ts";
import type { BeneficiaryForm, Holder } from "./form.ts";
import { kindOf } from "./kinds.ts";

/** The number on the form. People type it in groups, as it stands on a card. */
export const typedNumber = ({ page }: BeneficiaryForm): string => typedCode(`${page}_number`).replaceAll(" ", "");

/** Asks whose number it is. */
export function checkBeneficiary(form: BeneficiaryForm, found: (holder: Holder) => void): void {
  const { visit, product, bank, entry } = form;
  const kind = product && kindOf(product);
  if (!kind) return popUp(getText("auto_payment.serviceTransfesMoneyNull"));
  const number = typedNumber(form);
  if (kind.bank === "picked" && !bank) return popUp(getText("auto_payment.selectBankNull"));
  if (!number) return popUp(getText(kind.missing[entry ? 1 : 0]));
  if (checkSpecial(number)) return popUp(getText(kind.invalid));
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

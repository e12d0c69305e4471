import { state } from "../../core/state.ts";
import { format } from "../../core/values.ts";
import { getMobileConfig } from "../../native/plugins.ts";
import { popUp } from "../../screen/dialogs.ts";
import { amountField, getValueElement } from "../../screen/fields.ts";
import type { Row } from "../../screen/rows.ts";
import { getText } from "../../texts/texts.ts";
import { chooseBy, informationRows, showTable } from "../billArea.ts";
import { askThenCheck } from "../confirm.ts";
import type { BillerDefinition, BillResult, Choice, Flow } from "../flow.ts";
import type { Attribute, DisplayRow } from "../functions.ts";
import { pageProvider, showNote, withProviders } from "../provider.ts";
import { part, showProvider } from "../queryPage.ts";
import { belowMinimum, inputs, readAmount } from "../typedAmount.ts";

/** Deposits to the customer's account at a securities firm. */
export const vietCapital: BillerDefinition = {
  tag: "UIPayVietCapital",
  view: "view/payment/viet-capital",
  page: "payVietCapitalQueryPage",
  placeholder: "auto_payment.input_payment_code_holder",
  hasMinimum: true,
  billTypeFrom: "book",
  takesCode: false,
  keepsCurrentProvider: false,
  open: takeOnlyProvider,
  area: { show: showInputs, choose: chooseBy(allBills, typedInputs, minimum) },
  confirm: askThenCheck,
  totalToOpen: ({ totalAmount }) => totalAmount,
  commit: "doTopup",
};

/** The page waits for the providers, since most customers have but one to choose from. */
function takeOnlyProvider(flow: Flow, show: () => void): void {
  withProviders(flow, (providers) => {
    const [only] = providers;
    if (!only) return popUp(getText("p.providerNull"));
    if (providers.length === 1 && !flow.provider.providerCode) {
      const provider = { ...pageProvider(flow, only), providerName: "" };
      showProvider(flow, provider);
      showNote(flow, only.note);
      state.header.addFavourite = only.addFavourite;
      getMobileConfig({ parCode: provider.providerCode, parName: "MIN_PAYMENT_BILL" }, (entry) => {
        provider.mobileConfig = entry;
      });
    }
    show();
  });
}

/** The customer types the amount among the rows of the account. */
function showInputs(flow: Flow, result: BillResult, information: DisplayRow[]): void {
  showTable(flow, [...informationRows(result, information), ...inputs(result).map((input) => inputRow(flow, input))]);
  for (const field of part(flow, "customerInfo")?.querySelectorAll("input") ?? []) amountField(field);
}

const inputRow = (
  flow: Flow,
  { columnName, displayName, displayValue, attributeType, displayStyleMobile, description }: Attribute,
): Row => ({
  label: displayName,
  value: attributeType === "IA" ? `${flow.biller.page}_${columnName}` : displayValue,
  type: attributeType,
  style: displayStyleMobile,
  desc: description,
});

function allBills(choice: Choice): Choice {
  return { ...choice, bills: choice.result.bills };
}

/** The last money field gives the deposit, which may not be left empty. */
function typedInputs(choice: Choice, flow: Flow): Choice {
  let amount = 0;
  for (const { attributeType, columnName = "", description } of inputs(choice.result)) {
    if (attributeType === "IA") {
      amount = readAmount(flow, columnName);
      if (columnName === "amount" && !amount) return { ...choice, problem: getText("p.notAmount") };
    } else if (!getValueElement(part(flow, columnName))) {
      return { ...choice, amount, problem: format(getText("p.notImport"), (description ?? "").toLowerCase()) };
    }
  }
  return { ...choice, amount };
}

function minimum(choice: Choice): Choice {
  const problem = belowMinimum(choice.amount, choice.provider.mobileConfig);
  return problem ? { ...choice, problem } : choice;
}

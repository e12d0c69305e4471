import { format } from "../../core/values.ts";
import { getMobileConfig } from "../../native/plugins.ts";
import { amountField, getValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { Row } from "../../screen/rows.ts";
import { getText } from "../../texts/texts.ts";
import { chooseBy, informationRows, showTable } from "../bills/billArea.ts";
import { showTotal } from "../bills/choice.ts";
import { belowMinimum, inputs, readAmount } from "../bills/typedAmount.ts";
import { payBills } from "../confirm/pay.ts";
import type { BillerDefinition, BillResult, Choice, Flow } from "../flow.ts";
import type { Attribute } from "../functions.ts";
import { givenProvider } from "../query/entry.ts";
import { addNoteToProvider, withProviders } from "../query/provider.ts";
import { part, showProvider } from "../query/queryPage.ts";

/** Deposits to the customer's account at a securities firm. */
export const vietCapital: BillerDefinition = {
  tag: "UIPayVietCapital",
  view: "view/payment/viet-capital",
  page: "payVietCapitalQueryPage",
  hasMinimum: true,
  open: takeOnlyProvider,
  area: { show: showInputs, choose: chooseBy(allBills, typedInputs, minimum) },
  asksFeeFirst: true,
  pay: payBills("doTopup"),
};

/** The page waits for the providers, since most customers have but one to choose from. */
function takeOnlyProvider(flow: Flow, show: () => void): void {
  withProviders(flow, (providers) => {
    const [only] = providers;
    if (!only) return popUp(getText("p.providerNull"));
    if (providers.length === 1 && !flow.provider.providerCode) {
      const provider = givenProvider(flow, only);
      showProvider(flow, provider);
      addNoteToProvider(flow, only.note);
      getMobileConfig({ parCode: provider.providerCode, parName: "MIN_PAYMENT_BILL" }, (entry) => {
        provider.mobileConfig = entry;
      });
    }
    show();
  });
}

/** The customer types the amount among the rows of the account. */
function showInputs(flow: Flow, result: BillResult): void {
  showTable(flow, [...informationRows(result), ...inputs(result).map((input) => inputRow(flow, input))]);
  const table = part(flow, "customerInfo");
  for (const field of table?.querySelectorAll("input") ?? []) amountField(field);
  showTotal(flow);
  if (table) table.oninput = () => showTotal(flow);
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

/** The deposit, which may not be left empty, and whatever else the firm asks for. */
function typedInputs(choice: Choice, flow: Flow): Choice {
  const amount = readAmount(flow, "amount");
  if (!amount) return { ...choice, problem: getText("p.notAmount") };
  const missing = inputs(choice.result).find(
    ({ attributeType, columnName = "" }) => attributeType !== "IA" && !getValueElement(part(flow, columnName)),
  );
  const problem = missing && format(getText("p.notImport"), (missing.description ?? "").toLowerCase());
  return { ...choice, amount, problem };
}

function minimum(choice: Choice): Choice {
  const problem = belowMinimum(choice.amount, choice.provider.mobileConfig);
  return problem ? { ...choice, problem } : choice;
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import { hasForbiddenText } from "../../core/checks.ts";
import type { Service } from "../../core/service.ts";
import { find } from "../../screen/elements.ts";
import { clearElement, readField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openClaimDocuments } from "./documents.ts";

/** A customer's claim for a delayed flight, during one visit. */
export interface Claim {
  visit: Visit;
  title: string;
  header: { productCode: string; categoryCode: string };
  /** The wallet's phone number, by which the insurer knows the customer. */
  mobile: string;
}

const PAGE = "insurrancePage1";
const CONTRACT_FIELD = `#${PAGE}_contract`;
const MAX_CONTRACT_LENGTH = 16;

/** Opens the first page of an insurance claim for a delayed flight, where the customer enters the number of their contract. */
export function openFlightClaim(service: Service): void {
  const categoryCode = service.categoryCode || service.code || "";
  const claim: Claim = {
    visit: startVisit(PAGE),
    title: service.title || service.categoryName || "",
    header: { productCode: "PTI_DELAY_FLIGHT_CLAIM", categoryCode },
    mobile: user().userName,
  };
  loadView("view/indemnify-insurrance/insurrance", () => {
    setTitle(PAGE, claim.title);
    writeValue(`#${PAGE}_phone`, claim.mobile);
    clearElement(CONTRACT_FIELD);
    const [button] = find(`${PAGE}_continue`);
    if (button instanceof HTMLButtonElement) button.disabled = true;
    for (const field of find(CONTRACT_FIELD)) {
      field.oninput = () => {
        if (button instanceof HTMLButtonElement) button.disabled = false;
      };
    }
    bindClick(button, () => checkContractAndGoOn(claim));
    changePage(PAGE);
  });
}

/** Asks the bank about the entered contract and opens the page for the documents. If the number can't be right, the customer is told. */
function checkContractAndGoOn(claim: Claim): void {
  const contractCode = readField(CONTRACT_FIELD).toUpperCase();
  if (!contractCode) return popUp(say("Mã hợp đồng không được để trống.", "Please enter the contract number."));
  if (contractCode.length > MAX_CONTRACT_LENGTH) {
    return popUp(say("Mã hợp đồng không vượt quá 16 ký tự.", "A contract number has at most 16 characters."));
  }
  if (hasForbiddenText(contractCode.toLowerCase())) {
    return popUp(getText("validate.perniciousCode"), { handler: () => clearElement(CONTRACT_FIELD) });
  }
  const { visit, header, mobile } = claim;
  visit.ask(
    "checkPTIFlightClaim",
    { header, productCode: header.productCode, contractCode, mobile },
    { done: (answer) => openClaimDocuments(claim, contractCode, answer) },
  );
}

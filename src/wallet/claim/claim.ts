import { startVisit, type Visit } from "../../backend/visit.ts";
import { checkPerniciousCode } from "../../core/checks.ts";
import type { RouteEntry } from "../../core/service.ts";
import { find } from "../../screen/elements.ts";
import { clearElement, setValueElement, typedIn } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openDocuments } from "./documents.ts";

/** One visit: the customer claims for a flight that was late. */
export interface Claim {
  visit: Visit;
  title: string;
  header: { productCode: string; categoryCode: string };
  /** The wallet's number: the insurer knows the customer by it. */
  mobile: string;
}

const PAGE = "insurrancePage1";
const NUMBER = `#${PAGE}_contract`;
const LONGEST = 16;

/** Asks for the number of the insurance contract. */
export function openClaim(entry: RouteEntry): void {
  const categoryCode = entry.categoryCode || entry.code || "";
  const claim: Claim = {
    visit: startVisit(PAGE),
    title: entry.title || entry.categoryName || "",
    header: { productCode: "PTI_DELAY_FLIGHT_CLAIM", categoryCode },
    mobile: user().name,
  };
  loadPage("view/indemnify-insurrance/insurrance", () => {
    setTitle(PAGE, claim.title);
    setValueElement(`#${PAGE}_phone`, claim.mobile);
    clearElement(NUMBER);
    const [button] = find(`${PAGE}_continue`);
    if (button instanceof HTMLButtonElement) button.disabled = true;
    for (const field of find(NUMBER)) {
      field.oninput = () => {
        if (button instanceof HTMLButtonElement) button.disabled = false;
      };
    }
    bindClick(button, () => checkContract(claim));
    changePage(PAGE);
  });
}

function checkContract(claim: Claim): void {
  const contractCode = typedIn(NUMBER).toUpperCase();
  if (!contractCode) return popUp(say("Mã hợp đồng không được để trống.", "Please enter the contract number."));
  if (contractCode.length > LONGEST) {
    return popUp(say("Mã hợp đồng không vượt quá 16 ký tự.", "A contract number has at most 16 characters."));
  }
  if (checkPerniciousCode(contractCode.toLowerCase())) {
    return popUp(getText("validate.perniciousCode"), { handler: () => clearElement(NUMBER) });
  }
  const { visit, header, mobile } = claim;
  visit.ask(
    "checkPTIFlightClaim",
    { header, productCode: header.productCode, contractCode, mobile },
    { done: (answer) => openDocuments(claim, contractCode, answer) },
  );
}

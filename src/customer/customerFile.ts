import { showFailure } from "../backend/failures.ts";
import type { Answer, AnyAnswer } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { sessionScope } from "../core/scope.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { signOut } from "../session/session.ts";
import { type Identity, updateUser, user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { showRefusalOrBranch } from "./refusals.ts";

/** What the bank has on a customer. If `cifExist` says no, they have no customer file, and can neither save nor borrow. */
export interface CustomerFile {
  /** Says whether the customer has a customer file. Some services also take the text "true" for a yes, others don't. */
  cifExist?: boolean | "true" | "false";
  cifNo?: string;
  branchCode?: string;
  coreAccountNo?: string;
  mediateAccountNo?: string;
  customer?: Identity;
  coreCustomer?: CoreCustomer;
}

/** The customer's record at the core bank. */
export interface CoreCustomer {
  cifType?: string;
  cifFullName?: string;
  uniqueValue?: string;
  issueDate?: string;
  issuePlace?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getCustomer: { request: { customerNo: string }; answer: { customer?: Identity } };
    savCheckCIFExistence: { request: FileRequest; answer: CustomerFile };
  }
}

/** The request for a customer file. Some services name themselves in the header, others beside it. */
interface FileRequest {
  categoryCode?: string;
  header?: { categoryCode: string; productCode?: string };
  /** The bank expects some services to send their screen fields. */
  [screenField: string]: unknown;
}

/**
 * Asks the bank for the customer file. `done` also runs if the customer has no such file, so check `cifExist`. If they aren't identified,
 * they only read a message. `showRefusal` runs if the bank refuses the request.
 */
export function fetchCustomerFile(
  visit: Visit,
  request: FileRequest,
  done: (file: Answer<"savCheckCIFExistence">) => void,
  showRefusal: (answer: AnyAnswer) => void = showRefusalOrBranch,
): void {
  visit.ask("savCheckCIFExistence", request, {
    dialog: DIALOG_MODE.HIDDEN,
    done(file) {
      if (!checkIdentified(file.customer)) return;
      const { customerName } = file.customer;
      if (customerName) updateUser({ customer: { ...user().customer, customerName } });
      done(file);
    },
    failed: (answer, problem) => (answer ? showRefusal(answer) : showFailure(answer, problem)),
  });
}

/** Returns true if the customer is identified, at any level, and their record open. If not, tells them. A closed one signs them out. */
export function checkIdentified(customer: Identity | undefined): customer is Identity {
  if (customer?.status === "C") signOutClosedCustomer();
  else if (customer?.identifyId) return true;
  else popUp(getText("thongbao.layTTloi"));
  return false;
}

/** In ms: how long a customer whose record is closed can read why they are signed out. */
const SIGN_OUT_DELAY = 15_000;

function signOutClosedCustomer(): void {
  const session = sessionScope();
  const leave = () => {
    clearTimeout(timer);
    // A customer who has signed in since then stays signed in
    if (!session.isOver()) signOut();
  };
  const timer = setTimeout(leave, SIGN_OUT_DELAY);
  popUp(getText("thongbao.KHDaBiDong"), { label: getText("mes.logout"), handler: leave });
}

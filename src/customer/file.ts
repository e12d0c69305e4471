import { showFailure } from "../backend/failures.ts";
import type { Answer, Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { sessionScope } from "../core/scope.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { signOut } from "../session/session.ts";
import { updateUser, user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { showRefusalOrBranch } from "./refusals.ts";

/** What the bank knows about a customer. Without a file they can neither save nor borrow. */
export interface CustomerFile {
  /** Says whether the customer has a file. Some services also take the text "true" for a yes, others don't. */
  cifExist?: boolean | "true" | "false";
  cifNo?: string;
  branchCode?: string;
  coreAccountNo?: string;
  mediateAccountNo?: string;
  customer?: Identity;
  coreCustomer?: CoreCustomer;
}

/** The customer as the wallet knows them, by their identity document. */
export interface Identity {
  /** "C": closed. */
  status?: string;
  /** The bank's code for how the customer was identified; empty if they weren't. */
  identifyId?: string;
  customerId?: string;
  customerNo?: string;
  customerName?: string;
  /** "1": a person; anything else: a company. */
  custTypeId?: string;
  uniqueId?: string;
  uniqueIdName?: string;
  uniqueValue?: string;
  dateOfIssue?: string;
  placeOfIssue?: string;
  dateOfBirth?: string;
  /** "1": a man. */
  sex?: string;
  email?: string;
  mobilePhone?: string;
  fullAddress?: string;
  province?: string;
  placeId?: string;
  // Pictures that the bank holds already
  uniqueImageFront?: string;
  uniqueImageBack?: string;
  sign1?: string;
  sign2?: string;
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

/** The request for a customer's file. The services name themselves in different places. */
interface FileRequest {
  categoryCode?: string;
  header?: { categoryCode: string; productCode?: string };
  /** The values that are sent along when a deposit is opened. */
  [opened: string]: unknown;
}

/**
 * Asks the bank for the customer's file. `passed` also runs for a customer without a file: check `cifExist`. If their record is closed or
 * they aren't identified, tells them and doesn't run `passed`. If the bank refuses, `refused` has to tell them.
 */
export function askCustomerFile(
  visit: Visit,
  question: FileRequest,
  passed: (file: Answer<"savCheckCIFExistence">) => void,
  refused: (answer: Reply) => void = showRefusalOrBranch,
): void {
  visit.ask("savCheckCIFExistence", question, {
    dialog: DIALOG_MODE.HIDDEN,
    done(file) {
      if (!checkIdentified(file.customer)) return;
      const { customerName } = file.customer;
      if (customerName) updateUser({ customer: { ...user().customer, customerName } });
      passed(file);
    },
    failed: (answer, problem) => (answer ? refused(answer) : showFailure(answer, problem)),
  });
}

/**
 * True when the customer is identified and their record isn't closed. Otherwise tells them, and signs out a customer whose record is
 * closed.
 */
export function checkIdentified(customer: Identity | undefined): customer is Identity {
  if (customer?.status === "C") signOutClosedCustomer();
  else if (customer?.identifyId) return true;
  else popUp(getText("thongbao.layTTloi"));
  return false;
}

/** In ms. A customer whose record is closed has so long to read why they are signed out. */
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

import { showFailure } from "../backend/failures.ts";
import type { Answer, Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { sessionScope } from "../core/scope.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { signOut } from "../session/session.ts";
import { updateUser, user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { explainRefusal } from "./refusals.ts";

/** What the bank knows of a customer, without which they can neither save nor borrow. */
export interface CustomerFile {
  /** Some services take the text "true" for a yes as well, others don't. */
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
  /** How well they are identified; empty when they aren't. */
  identifyId?: string;
  customerId?: string;
  customerNo?: string;
  customerName?: string;
  /** "1" is a person, anything else a company. */
  custTypeId?: string;
  uniqueId?: string;
  uniqueIdName?: string;
  uniqueValue?: string;
  dateOfIssue?: string;
  placeOfIssue?: string;
  dateOfBirth?: string;
  /** "1" is a man. */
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

/** The same customer in the bank's own books. */
export interface CoreCustomer {
  cifType?: string;
  cifFullName?: string;
  uniqueValue?: string;
  issueDate?: string;
  issuePlace?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getCustomer: { ask: { customerNo: string }; answer: { customer?: Identity } };
    savCheckCIFExistence: { ask: FileQuestion; answer: CustomerFile };
  }
}

/** The services say in different places who asks. */
interface FileQuestion {
  categoryCode?: string;
  header?: { categoryCode: string; productCode?: string };
  /** What a deposit's opening says of it. */
  [opened: string]: unknown;
}

/**
 * The way into every savings and loan service. A customer whose record is closed, or who isn't identified, is told and goes no
 * further. Whether there is a file stands in `cifExist`; what then follows is the service's own matter.
 */
export function askCustomerFile(
  visit: Visit,
  question: FileQuestion,
  passed: (file: Answer<"savCheckCIFExistence">) => void,
  refused: (answer: Reply) => void = explainRefusal,
): void {
  visit.ask("savCheckCIFExistence", question, {
    dialog: DIALOG_MODE.HIDDEN,
    done(file) {
      if (!isKnown(file.customer)) return;
      const { customerName } = file.customer;
      if (customerName) updateUser({ customer: { ...user().customer, customerName } });
      passed(file);
    },
    failed: (answer, problem) => (answer ? refused(answer) : showFailure(answer, problem)),
  });
}

/** Whether the customer is identified, and not closed. Otherwise they are told, and a closed one is signed out. */
export function isKnown(customer: Identity | undefined): customer is Identity {
  if (customer?.status === "C") signOutClosed();
  else if (customer?.identifyId) return true;
  else popUp(getText("thongbao.layTTloi"));
  return false;
}

/** Milliseconds that a closed customer has to read why they are signed out. */
const SIGNED_OUT_AFTER = 15_000;

function signOutClosed(): void {
  const session = sessionScope();
  const leave = () => {
    clearTimeout(timer);
    // Whoever has signed in since then stays signed in
    if (!session.isOver()) signOut();
  };
  const timer = setTimeout(leave, SIGNED_OUT_AFTER);
  popUp(getText("thongbao.KHDaBiDong"), { label: getText("mes.logout"), handler: leave });
}

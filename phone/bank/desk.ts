import type { BankFunctions, FunctionName, RequestFields } from "../../src/backend/functions.ts";
import type { RequestHeader } from "../../src/backend/requestHeader.ts";
import type { Customer } from "./customers.ts";
import { sign, signedText } from "./signature.ts";
import type { Store } from "./store.ts";

/** A text message to a customer's phone. */
export interface Message {
  to: Customer;
  text: string;
  /** The OTP in the message. */
  code: string;
  /** The app that shows it, if it isn't a text message. */
  app?: string;
}

/** The bank's functions of one feature, by name. Each gets the request and the desk, and returns the answer. */
export type Handlers<F extends FunctionName = FunctionName> = { [Fn in F]: Handler<Fn> };
type Handler<F extends FunctionName> = (ask: RequestFields<F>, desk: Desk) => BankFunctions[F]["answer"];

/** The part that all requests have. Some functions have more in the header than others. */
interface AnyRequest {
  header: RequestHeader & { productCode?: string; productId?: string; accountEwallet?: string };
}

/**
 * All that a function of the bank needs to answer one request: the request, the customer's records, texts in their language, and
 * checks.
 */
export interface Desk {
  readonly request: AnyRequest;
  readonly header: AnyRequest["header"];
  /** The records of the signed-in customer. Reading this refuses the request if nobody is signed in. */
  readonly store: Store;
  /**
   * Returns the records of a customer by user name or id, for functions that need no sign-in. An unknown customer has empty ones.
   */
  storeOf(user: unknown): Store;
  /** Returns the text in the app's language. */
  say(vi: string, en: string): string;
  /** Refuses the request unless native has signed its header and these values, in this order. */
  checkSignature(...values: unknown[]): void;
  /** Sends the customer a text message with a code. */
  sendMessage(text: string, code: string, app?: string): void;
}

/** An error by which a function refuses a request. The customer reads its text. */
export class Refusal extends Error {
  readonly code: string;
  constructor(code: string, text: string) {
    super(text);
    this.code = code;
  }
}

/** Makes the desk for one request. `store` is undefined if nobody is signed in. */
export function makeDesk(
  request: AnyRequest,
  store: Store | undefined,
  deliver: (message: Message) => void,
  storeOf: Desk["storeOf"] = noStore,
): Desk {
  const { header } = request;
  const say = (vi: string, en: string) => (header.language === "en" ? en : vi);
  const desk: Desk = {
    request,
    header,
    say,
    storeOf,
    get store() {
      if (!store) throw makeSessionEnded(say);
      return store;
    },
    checkSignature(...values) {
      if (header.signature === sign(signedText(header, values))) return;
      throw new Refusal("ZLV-0400", say("Chữ ký của yêu cầu không hợp lệ.", "The request's signature doesn't fit."));
    },
    sendMessage: (text, code, app) => deliver({ to: desk.store.customer, text, code, app }),
  };
  return desk;
}

/** Makes the refusal that signs the customer out, as their session has ended. */
export const makeSessionEnded = (say: Desk["say"]): Refusal =>
  new Refusal(
    "LOG_OUT",
    say("Phiên làm việc đã hết hạn. Quý khách vui lòng đăng nhập lại.", "Your session has ended. Please sign in again."),
  );

function noStore(): never {
  throw new Error("Nobody has an account here");
}

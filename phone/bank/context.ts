import type { BankFunctions, FunctionName, RequestFields } from "../../src/backend/functions.ts";
import type { RequestHeader } from "../../src/backend/requestHeader.ts";
import type { Customer } from "./customers.ts";
import { makeSignedText, sign } from "./signature.ts";
import type { Store } from "./store.ts";

/** A message to a customer's phone with a one-time code. */
export interface Message {
  to: Customer;
  text: string;
  code: string;
  /** The app that shows the message. Undefined for a text message. */
  app?: string;
}

/** Functions of the bank by name. Each gets a request and its context, and returns the answer. */
export type Handlers<F extends FunctionName = FunctionName> = { [Fn in F]: Handler<Fn> };
type Handler<F extends FunctionName> = (request: RequestFields<F>, context: RequestContext) => BankFunctions[F]["answer"];

/** What all requests have. Only some functions have the optional fields. */
interface AnyRequest {
  header: RequestHeader & { productCode?: string; productId?: string; accountEwallet?: string };
}

/** What a function of the bank needs to answer one request: the customer's records, texts in their language, and checks. */
export interface RequestContext {
  readonly request: AnyRequest;
  readonly header: AnyRequest["header"];
  /** The records of the signed-in customer. Reading this refuses the request if nobody is signed in. */
  readonly store: Store;
  /** Returns a customer's records by user name or id, signed in or not. For an unknown customer they are empty. */
  storeOf(user: unknown): Store;
  /** Returns the text in the request's language. */
  say(vi: string, en: string): string;
  /** Refuses the request unless its signature is native's for the header and these values, in this order. */
  checkSignature(...values: unknown[]): void;
  /** Sends the signed-in customer a message with a one-time code. It is a text message, unless `app` names the app that shows it. */
  sendMessage(text: string, code: string, app?: string): void;
}

/** The error with which a function refuses a request. The customer reads its text. */
export class Refusal extends Error {
  readonly code: string;
  constructor(code: string, text: string) {
    super(text);
    this.code = code;
  }
}

/** Makes the context for one request. Without `store` nobody is signed in. `deliver` gets the messages to the customer. */
export function makeContext(
  request: AnyRequest,
  store: Store | undefined,
  deliver: (message: Message) => void,
  storeOf: RequestContext["storeOf"] = refuseStore,
): RequestContext {
  const { header } = request;
  const say = (vi: string, en: string) => (header.language === "en" ? en : vi);
  const context: RequestContext = {
    request,
    header,
    say,
    storeOf,
    get store() {
      if (!store) throw makeSessionEndedRefusal(say);
      return store;
    },
    checkSignature(...values) {
      if (header.signature === sign(makeSignedText(header, values))) return;
      throw new Refusal("ZLV-0400", say("Chữ ký của yêu cầu không hợp lệ.", "The request's signature doesn't fit."));
    },
    sendMessage: (text, code, app) => deliver({ to: context.store.customer, text, code, app }),
  };
  return context;
}

/** Makes the refusal for an ended session, on which the app signs the customer out. */
export const makeSessionEndedRefusal = (say: RequestContext["say"]): Refusal =>
  new Refusal(
    "LOG_OUT",
    say("Phiên làm việc đã hết hạn. Quý khách vui lòng đăng nhập lại.", "Your session has ended. Please sign in again."),
  );

function refuseStore(): never {
  throw new Error("This request's context was made without `storeOf`");
}

import type { Ask, BankFunctions, FunctionName } from "../../src/backend/functions.ts";
import type { RequestHeader } from "../../src/backend/requestHeader.ts";
import type { Customer } from "./customers.ts";
import { sign, signedText } from "./signature.ts";
import type { Store } from "./store.ts";

/** A text message to a customer's phone. */
export interface Message {
  to: Customer;
  text: string;
  /** The one-time password in it. */
  code: string;
  /** The app that shows it, where it is no text message. */
  app?: string;
}

/** Answers for some of the back end's functions: a feature's file exports its share. */
export type Handlers<F extends FunctionName = FunctionName> = { [Fn in F]: Handler<Fn> };
type Handler<F extends FunctionName> = (ask: Ask<F>, desk: Desk) => BankFunctions[F]["answer"];

/** What every request has. Some functions carry more in the header than others. */
interface AnyRequest {
  header: RequestHeader & { productCode?: string; productId?: string; accountEwallet?: string };
}

/** What a function has at hand for one request. */
export interface Desk {
  readonly request: AnyRequest;
  readonly header: AnyRequest["header"];
  /** Of whoever is signed in. Refuses when nobody is. */
  readonly store: Store;
  /** Of the customer with that name or id, for what is told without a sign-in. Whom the bank doesn't know has an empty one. */
  storeOf(user: unknown): Store;
  /** A text in the language of the app. */
  say(vi: string, en: string): string;
  /** Refuses unless native has signed the header and these values, in this order. */
  checkSignature(...values: unknown[]): void;
  message(text: string, code: string, app?: string): void;
}

/** Thrown by a function that refuses: the customer is shown the text. */
export class Refusal extends Error {
  readonly code: string;
  constructor(code: string, text: string) {
    super(text);
    this.code = code;
  }
}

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
      if (!store) throw sessionOver(say);
      return store;
    },
    checkSignature(...values) {
      if (header.signature === sign(signedText(header, values))) return;
      throw new Refusal("ZLV-0400", say("Chữ ký của yêu cầu không hợp lệ.", "The request's signature doesn't fit."));
    },
    message: (text, code, app) => deliver({ to: desk.store.customer, text, code, app }),
  };
  return desk;
}

export const sessionOver = (say: Desk["say"]): Refusal =>
  new Refusal(
    "LOG_OUT",
    say("Phiên làm việc đã hết hạn. Quý khách vui lòng đăng nhập lại.", "Your session has ended. Please sign in again."),
  );

function noStore(): never {
  throw new Error("Nobody has an account here");
}

import { beginScope, endSession, type Scope } from "../core/scope.ts";

/** The customer as the bank has them on file. */
export interface Customer {
  customerId?: string;
  customerNo?: string;
  customerName?: string;
  uniqueId?: string;
  uniqueValue?: string;
  email?: string;
  mobilePhone?: string;
  fullAddress?: string;
  /** How they have been identified. */
  identifyId?: string;
  registerInfoBy?: string;
  registerVerifyStatus?: string;
}

/** Whoever is signed in. While nobody is, all of it is empty. */
export interface User {
  /** By which they sign in: their phone number. */
  readonly name: string;
  readonly id: string;
  readonly sessionId: string;
  /** The bank's own codes for them, which every request carries. */
  readonly custId: string;
  readonly custNo: string;
  /** Their file in the bank's core system. */
  readonly cifNo: string;
  /** Of their wallet. */
  readonly accountNo: string;
  /** Where their codes come to, by text message or by mail. */
  readonly phone: string;
  readonly email: string;
  /** The bank's letter for how they confirmed payments when they signed in; "O" is the soft token. */
  readonly confirmedBy: string;
  /** The least payment that they confirm with a code. */
  readonly codeFrom: string;
  readonly customer: Readonly<Customer>;
}

const NOBODY: User = {
  name: "",
  id: "",
  sessionId: "",
  custId: "",
  custNo: "",
  cifNo: "",
  accountNo: "",
  phone: "",
  email: "",
  confirmedBy: "",
  codeFrom: "",
  customer: {},
};

let signedIn = NOBODY;

export const user = (): User => signedIn;

export const isSignedIn = (): boolean => Boolean(signedIn.name && signedIn.sessionId);

/** Whoever is signed in, or was the last one to be. */
let last = { name: "", scope: beginScope() };

/** Over once somebody else signs in: for what the customer must learn though they have signed out meanwhile, and nobody else may. */
export const customerScope = (): Scope => last.scope;

/** What native or the bank has said of whoever is signed in. */
export function updateUser(news: Partial<User>): void {
  if (news.name && news.name !== last.name) {
    last.scope.end();
    last = { name: news.name, scope: beginScope() };
  }
  signedIn = { ...signedIn, ...news };
}

/** Ends their session. The bank goes on reading the last one's id until the next one signs in. */
export function forgetUser(): void {
  signedIn = { ...NOBODY, custId: signedIn.custId };
  endSession();
}

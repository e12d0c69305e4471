import { beginScope, endSession, type Scope } from "../core/scope.ts";

/** The bank's record of the customer. */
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

/** The signed-in customer. While nobody is signed in, all fields are empty, except that `custId` stays that of the last one. */
export interface User {
  /** The phone number with which they sign in. */
  readonly name: string;
  readonly id: string;
  readonly sessionId: string;
  /** The bank's codes for them, which every request carries. */
  readonly custId: string;
  readonly custNo: string;
  /** Their file number in the bank's core system. */
  readonly cifNo: string;
  /** The number of their wallet's account. */
  readonly accountNo: string;
  /** Where their OTPs are sent, by text message or by mail. */
  readonly phone: string;
  readonly email: string;
  /** The bank's letter for how they confirmed payments when they signed in; "O" is the soft token. */
  readonly confirmedBy: string;
  /** The smallest payment that they confirm with an OTP. */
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

/** The signed-in customer, or the last one. */
let last = { name: "", scope: beginScope() };

/** Returns the scope that ends when a different customer signs in: for what only this customer must learn, even after a sign-out. */
export const customerScope = (): Scope => last.scope;

/** Changes fields of the app's own record of the signed-in customer, and sends nothing. `customer` is replaced as a whole. */
export function updateUser(changes: Partial<User>): void {
  if (changes.name && changes.name !== last.name) {
    last.scope.end();
    last = { name: changes.name, scope: beginScope() };
  }
  signedIn = { ...signedIn, ...changes };
}

/** Forgets the customer and ends their session. Only `custId` stays until the next sign-in, as the bank reads it in every request. */
export function forgetUser(): void {
  signedIn = { ...NOBODY, custId: signedIn.custId };
  endSession();
}

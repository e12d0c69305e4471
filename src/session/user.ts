import { beginScope, endSessionScope, type Scope } from "../core/scope.ts";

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
  registerInfoBy?: string;
  registerVerifyStatus?: string;
}

/** The signed-in customer. While nobody is signed in, all fields are empty, except that `custId` stays that of the last customer. */
export interface User {
  /** The phone number with which they sign in. */
  readonly userName: string;
  readonly id: string;
  readonly sessionId: string;
  /** The bank's codes for them, which every request carries. */
  readonly custId: string;
  readonly custNo: string;
  /** The number of their customer file in the bank's core system. */
  readonly cifNo: string;
  /** The number of their wallet's account. */
  readonly accountNo: string;
  /** Where their OTPs are sent, by text message or by mail. */
  readonly phone: string;
  readonly email: string;
  /** The bank's letter for how they confirmed payments when they signed in; "O" is the soft token. */
  readonly confirmationMethod: string;
  /** The smallest payment that they confirm with an OTP. */
  readonly otpThreshold: string;
  /** Their name, identity document and address. Customers without a customer file have this record, too. */
  readonly customer: Readonly<Identity>;
}

const NOBODY: User = {
  userName: "",
  id: "",
  sessionId: "",
  custId: "",
  custNo: "",
  cifNo: "",
  accountNo: "",
  phone: "",
  email: "",
  confirmationMethod: "",
  otpThreshold: "",
  customer: {},
};

let signedIn = NOBODY;

/** Returns the signed-in customer. While nobody is signed in, all fields but `custId` are empty. */
export const user = (): User => signedIn;

export const isSignedIn = (): boolean => Boolean(signedIn.userName && signedIn.sessionId);

/** The signed-in customer, or the last one. */
let last = { name: "", scope: beginScope() };

/** Returns the scope that ends when a different customer signs in. For messages that only this customer may read, even after a sign-out. */
export const customerScope = (): Scope => last.scope;

/** Changes fields in the app's own record of the signed-in customer. Sends nothing. `customer` is replaced as a whole. */
export function updateUser(changes: Partial<User>): void {
  if (changes.userName && changes.userName !== last.name) {
    last.scope.end();
    last = { name: changes.userName, scope: beginScope() };
  }
  signedIn = { ...signedIn, ...changes };
}

/**
 * Clears what `user()` returns, except `custId`, and ends `sessionScope()`: of late answers, only a payment's success is still shown. Sends
 * nothing.
 */
export function forgetUser(): void {
  // The bank reads `custId` in every request, even before the next sign-in
  signedIn = { ...NOBODY, custId: signedIn.custId };
  endSessionScope();
}

import { beginScope, type Scope, sessionScope } from "../../core/scope.ts";
import { leaveOTP } from "../../native/otpScreen.ts";

// Where the customer is. Answers come late: whatever an answer would open, fill or say belongs to the place at which it was asked
// for, and whatever lies over a page or is waited for there goes when the customer does

/** Ends each time the customer goes somewhere else: to another page, to another service, back, or home to native. */
let current = beginScope(sessionScope());

/** The customer goes somewhere else. What they waited for is no longer wanted. */
export function startNavigation(): void {
  const left = current;
  current = beginScope(sessionScope());
  // Whoever goes anywhere has left the code's screen
  leaveOTP();
  left.end();
}

/** Where the customer is now: over as soon as they go anywhere else. */
export const navigationScope = (): Scope => current;

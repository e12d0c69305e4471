/** These notices are in Vietnamese in both languages. */
export { accountStatus } from "../vi/accountStatus.ts";

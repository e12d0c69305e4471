import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { setCallAfterSignIn } from "../core/callAfterSignIn.ts";
import { hasForbiddenText } from "../core/checks.ts";
import { publish } from "../core/names.ts";
import { sessionScope } from "../core/scope.ts";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { signedIn } from "./prompt.ts";
import { forgetSession, type LoginResponse, signInOrOut, signOutIfSessionEnded, startSession } from "./session.ts";
import { isSignedIn, user } from "./user.ts";

const RESPONSE: LoginResponse = {
  user: { userId: 71, custId: "81", custNo: "C1", primaryPhone: "0912345678" },
  session: { sessionId: "session-1" },
  account: { accountNo: "A1" },
  customer: { cifNo: "CIF1", customerName: "Minh Anh" },
};
const signIn = () => startSession("0912345678", "secret", RESPONSE);

beforeEach(() => {
  vi.useFakeTimers();
  i18n.i18nData = texts;
});
afterEach(() => {
  vi.runOnlyPendingTimers();
  vi.useRealTimers();
});

test("sign-in fills the session, forgets the last customer's account, and logs no secret", () => {
  const native = fakeNative();
  const logged = vi.spyOn(console, "log");
  signIn();
  expect(user()).toMatchObject({ userName: "0912345678", id: "71", sessionId: "session-1", custId: "81", custNo: "C1" });
  expect(user()).toMatchObject({ accountNo: "A1", cifNo: "CIF1", customer: { customerName: "Minh Anh" } });
  expect([isSignedIn(), user().phone]).toEqual([true, "0912345678"]);
  const said = JSON.stringify([logged.mock.calls, native.calls.filter((call) => call.action === "log")]);
  expect(said).toContain("0912345678");
  expect(said).not.toMatch(/secret|session-1/);

  // A bar at the end must not forbid every message, and without an answer the texts stay
  native.answer("getMobileConfig", [{ parValue: "xấu|cấm|" }]);
  const caught = () => ["điều cấm", "tốt"].map((message) => hasForbiddenText(message));
  expect(caught()).toEqual([true, false]);
  signIn();
  native.fail("getMobileConfig");
  expect(caught()).toEqual([true, false]);
  signIn();
  native.answer("getMobileConfig", "NOT_FOUND");
  expect(caught()).toEqual([false, false]);
});

test("the next customer finds no data of the last one, whether or not native has reported the sign-out", () => {
  fakeNative();
  for (const leave of [forgetSession, () => {}]) {
    signIn();
    expect(JSON.stringify(sessionStorage)).toContain("0912345678");
    leave();
    // This customer has the wallet alone
    startSession("0987654321", "", { session: { sessionId: "session-2" } });
    const { userName, sessionId, customer, ...others } = user();
    expect([userName, sessionId, customer.customerName]).toEqual(["0987654321", "session-2", undefined]);
    expect(Object.values(others).join("")).toBe("");
    expect(JSON.stringify(sessionStorage)).not.toContain("0912345678");
  }
});

test("a function that needs a sign-in asks for it, and runs once after it", () => {
  const native = fakeNative();
  const open = vi.fn();
  const startPage = signedIn(open);
  publish({ Book: { startPage } });
  forgetSession();
  startPage({ title: "Danh bạ" }, 2);
  expect(native.lastArgs("show")).toEqual(["Thông báo", texts["mes.login_require"], ["Đồng ý", "Hủy"]]);
  native.answer("show", false);
  signIn();
  expect(open).not.toHaveBeenCalled();
  forgetSession();

  startPage({ title: "Danh bạ" }, 2);
  native.answer("show", true);
  expect(native.calls.some((call) => call.plugin === "LoginPlugin")).toBe(true);
  signIn();
  signIn();
  expect(open.mock.calls).toEqual([[{ title: "Danh bạ" }, 2]]);

  setCallAfterSignIn({ name: "Gone.startPage", varible: [] });
  signIn();
  expect(native.lastArgs("open")).toEqual([0]);
});

test.each(["button", "timer"])("when the bank has ended a session, the %s signs the customer out", (how) => {
  const native = fakeNative();
  signIn();
  expect(signOutIfSessionEnded({ resultCode: "ZLV-9999" })).toBe(false);
  expect(native.lastArgs("show")).toBeUndefined();

  expect(signOutIfSessionEnded({ resultCode: "LOG_OUT", resultDesc: "Hết phiên" })).toBe(true);
  expect(native.lastArgs("show")).toEqual(["Thông báo", "Hết phiên", ["Đóng"]]);
  vi.advanceTimersByTime(how === "timer" ? 15_000 : 14_000);
  if (how === "button") {
    native.answer("show", true);
    native.answer("close", "OK");
    vi.advanceTimersByTime(15_000);
  }
  expect(native.calls.filter((call) => call.action === "logout")).toHaveLength(1);
  expect(isSignedIn()).toBe(true);
  native.answer("logout", "OK");
  expect([isSignedIn(), user().sessionId, user().custId]).toEqual([false, "", "81"]);
});

test("the sign-out of an ended session doesn't sign out a customer who has signed in since", () => {
  const native = fakeNative();
  signIn();
  signOutIfSessionEnded({ resultCode: "LOG_OUT" });
  forgetSession();
  signIn();
  vi.advanceTimersByTime(15_000);
  // Native's late answer to the notice must not take them from their page
  native.answer("show", true);
  expect([native.lastArgs("logout"), native.lastArgs("open")]).toEqual([undefined, undefined]);
});

test.each(["0912345678", "0987654321"])(
  "native's late report of a sign-out doesn't sign out %s, who has signed in since",
  (name) => {
    const native = fakeNative();
    signIn();
    signInOrOut();
    native.answer("show", true);
    const session = sessionScope();
    startSession(name, "secret", RESPONSE);
    native.answer("logout", "OK");
    expect([session.isOver(), isSignedIn(), user().userName]).toEqual([true, true, name]);
  },
);

test("the session goes on when the same customer signs in again, and ends when another one does", () => {
  fakeNative();
  signIn();
  const session = sessionScope();
  signIn();
  expect(session.isOver()).toBe(false);
  startSession("0987654321", "secret", RESPONSE);
  expect([session.isOver(), user().userName]).toEqual([true, "0987654321"]);
});

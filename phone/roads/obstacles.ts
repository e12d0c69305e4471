import type { Trouble } from "../bank/troubles.ts";
import type { Phone } from "../phone.ts";
import { signIn } from "../shell/home/login.ts";

/** Something that goes wrong on a road. */
export interface Obstacle {
  name: string;
  /** Page changes: views are still on their way then, under the loading indicator. */
  isWorstAtFirst?: boolean;
  /** Native can't show what the customer is to know: they look for it with their next tap. */
  isHidden?: boolean;
  /** While they wait for what they have confirmed, customers press the back key or the place of their last tap again and again. */
  thumb?: "back" | "tap";
  /** Gives what calls it off: true when it was still to come. */
  lay(phone: Phone): (() => boolean)[];
}

/** Nobody waits for these answers. */
const UNHEARD = /^Platform|^DevicePlugin|^DownloadPlugin|countTimeout/;
/** Asked all the time, beside other things: what matters is what all of their answers do together. */
const ASIDE = /^LoadingPlugin|^KeyboardPlugin/;

/** Two troubles at once, as they meet in life. `settles` names the question by which it is done. */
export function pairsAmong(questions: string[], from: number, settles: string): Obstacle[] {
  const last = questions.lastIndexOf(settles);
  const beforeLast = countBefore(questions, last);
  return [
    { ...unseen("none", settles, beforeLast), isHidden: true },
    ...(["back", "tap"] as const).map((thumb) => ({
      ...byBank("late", settles, beforeLast),
      name: `${settles}, late, and an impatient thumb (${thumb})`,
      thumb,
    })),
    ...questions.flatMap((question, i) => {
      if (i < from || !isForBank(question)) return [];
      const after = countBefore(questions, i);
      // Which refusal meets which question differs from road to road
      const refusal = REFUSALS[i % REFUSALS.length] ?? "failure";
      return [unseen(refusal, question, after), offlineFrom(question, after)];
    }),
  ];
}

const REFUSALS = ["goHome", "accessDenied", "failure"] as const;

/** Native can't show the dialog about it. */
const unseen = (trouble: Trouble, question: string, after: number): Obstacle => ({
  name: `${nameOf(question, after)}, ${trouble}, and no dialog about it`,
  lay(phone) {
    let callOff = () => false;
    const struck = () => {
      callOff = phone.next("failure", DIALOG);
    };
    // Not everything is told
    return [phone.bank.next(trouble, question, after, struck), () => callOff() && false];
  },
});

/** The connection goes, and comes back when the customer has given up. */
const offlineFrom = (question: string, after: number): Obstacle => ({
  name: `${nameOf(question, after)}, no connection from there on`,
  lay(phone) {
    const set = (online: boolean) => {
      phone.online = online;
      return false;
    };
    return [phone.bank.next("noConnection", question, after, () => set(false)), () => set(true)];
  },
});

const DIALOG = "SimpleDialogPlugin.show";

const countBefore = (questions: string[], place: number): number =>
  questions.slice(0, place).filter((one) => one === questions[place]).length;

/**
 * Each question that was asked on a road from the given one on, with each trouble that it can have. Where money moves, those before
 * may lack the amounts, and what is asked aside has its troubles, too: once those are known to do no harm, orders needn't try them.
 */
export function obstaclesAmong(questions: string[], from: number, movesMoney: boolean): Obstacle[] {
  const aside = movesMoney ? questions.filter((question) => ASIDE.test(question)) : [];
  return [
    ...questions.flatMap((question, i) => {
      if (ASIDE.test(question) || UNHEARD.test(question)) return [];
      const after = countBefore(questions, i);
      // Each road has amounts of its own, on a shared way too
      const lacking = movesMoney && isForBank(question) ? [byBank("noAmounts", question, after)] : [];
      return i < from ? lacking : [...lacking, ...troublesOf(question, after)];
    }),
    ...[...new Set(aside)].flatMap((question) => {
      const same = aside.filter((one) => one === question);
      return [all(`${question}, always late`, "late", same), all(`${question}, never`, "none", same)];
    }),
    all("all twice", "twice", questions),
  ];
}

/**
 * The page is loaded anew at one of these questions, its customer signed in again, and the answer given to the new page: as the money
 * moves, and `everywhere` at each one since the confirmation.
 */
export function reloadsAmong(questions: string[], from: number, settles: string, everywhere: boolean): Obstacle[] {
  const last = questions.lastIndexOf(settles);
  return questions.flatMap((question, i) => {
    const isWanted = i === last || (everywhere && i >= from && !ASIDE.test(question) && !UNHEARD.test(question));
    return isWanted ? [reloadAt(question, countBefore(questions, i))] : [];
  });
}

const reloadAt = (question: string, after: number): Obstacle => ({
  name: `${nameOf(question, after)}, as the page is loaded anew`,
  lay(phone) {
    const { customer } = phone;
    const signInAgain = () => customer && signIn(phone, customer.userName, customer.password);
    const struck = () => {
      phone.screen.addEventListener("started", signInAgain, { once: true });
      phone.reload();
    };
    return [phone.next("late", question, after, struck)];
  },
});

const isForBank = (question: string) => !question.includes(".");

const nameOf = (question: string, after: number) => (after ? `${question} (${after + 1})` : question);

const byBank = (trouble: Trouble, question: string, after: number): Obstacle => ({
  name: `${nameOf(question, after)}, ${trouble}`,
  lay: ({ bank }) => [bank.next(trouble, question, after)],
});

/** Its dialog is left by Android's back key, of which native says nothing; on an iPhone it has formatting. */
const refusedAtWorst = (question: string, after: number): Obstacle => ({
  name: `${nameOf(question, after)}, refused in a dialog that says nothing of its end, or with markup`,
  lay({ platform, bank, screen, back }) {
    if (platform === "iOS") return [bank.next("formatted", question, after)];
    return [bank.next("failure", question, after, () => screen.addEventListener("stir", back, { once: true }))];
  },
});

function troublesOf(question: string, after: number): Obstacle[] {
  const byNative = (isForBank(question) ? (["tooLate"] as const) : (["failure", "late", "none"] as const)).map((trouble) => ({
    name: `${nameOf(question, after)}, ${trouble}`,
    isWorstAtFirst: question === "AppPlugin.isNativeShow",
    isHidden: question === DIALOG && trouble === "failure",
    lay: (phone: Phone) => [phone.next(trouble, question, after)],
  }));
  if (!isForBank(question)) return byNative;
  const refusals = [byBank("failure", question, after), refusedAtWorst(question, after)];
  return [...refusals, ...(["late", "none"] as const).map((trouble) => byBank(trouble, question, after)), ...byNative];
}

const all = (name: string, trouble: "late" | "none" | "twice", questions: string[]): Obstacle => ({
  name,
  lay(phone) {
    const callOff = questions.map((question) => phone.next(trouble, question));
    // How many there are depends on the trouble itself
    return [() => callOff.map((stop) => stop()).every(Boolean)];
  },
});

import type { Choice, Flow } from "../flow.ts";

/** What narrows a choice down, in order. The first problem ends it. */
export type ChoiceStep = (choice: Choice, flow: Flow) => Choice;

export const chooseBy =
  (...steps: ChoiceStep[]) =>
  (choice: Choice, flow: Flow): Choice =>
    steps.reduce((sofar, step) => (sofar.problem === undefined ? step(sofar, flow) : sofar), choice);

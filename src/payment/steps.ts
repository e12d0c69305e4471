import type { Choice, ChoiceStep, Flow } from "./flow.ts";

/** Takes the steps in their order. The first problem ends it. */
export const chooseBy =
  (...steps: ChoiceStep[]) =>
  (choice: Choice, flow: Flow): Choice =>
    steps.reduce((sofar, step) => (sofar.problem === undefined ? step(sofar, flow) : sofar), choice);

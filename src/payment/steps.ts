import type { Choice, ChoiceStep, Flow } from "./flow.ts";

/** Joins steps into one. They run in this order until one finds a problem with the customer's choice. */
export const joinSteps =
  (...steps: ChoiceStep[]) =>
  (choice: Choice, flow: Flow): Choice =>
    steps.reduce((chosen, step) => (chosen.problem === undefined ? step(chosen, flow) : chosen), choice);

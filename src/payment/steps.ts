import type { Choice, ChoiceStep, Flow } from "./flow.ts";

/** Makes one step of several, which run in this order until one finds a problem. */
export const chainSteps =
  (...steps: ChoiceStep[]) =>
  (choice: Choice, flow: Flow): Choice =>
    steps.reduce((chosen, step) => (chosen.problem === undefined ? step(chosen, flow) : chosen), choice);

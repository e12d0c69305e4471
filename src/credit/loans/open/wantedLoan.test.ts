import { beforeEach, expect, test, vi } from "vitest";
import { loanProblem, type WantedLoan } from "./wantedLoan.ts";

// In Vietnam it is the 10th by now
beforeEach(() => void vi.setSystemTime("2027-01-09T18:00Z"));

const near = { savingsAccountNo: "1", savingsEndDate: "15/03/2027", loanExpectedLimit: "40000000.60" };
const far = { savingsAccountNo: "2", savingsEndDate: "02/04/2027", loanExpectedLimit: 60_000_000 };
const offer = { pledges: [near, far], maxAmount: 100_000_000 };

test.each<[string, Partial<WantedLoan>, string | undefined]>([
  ["nothing", {}, "b.loan.open.validate"],
  ["a date but no amount", { repaymentDate: "01/03/2027" }, "b.loan.open.validateAmount"],
  ["an amount but no date", { amount: 1 }, "b.loan.open.nullChooseSavings"],
  ["the highest amount until the last possible date", { amount: 100_000_000, repaymentDate: "02/04/2027" }, undefined],
  ["one đồng too much", { amount: 100_000_001, repaymentDate: "02/04/2027" }, "b.loan.open.validateAmount1"],
  ["a date one day too late", { amount: 1, repaymentDate: "03/04/2027" }, "b.loan.open.validateDate"],
  ["today as its date", { amount: 1, repaymentDate: "10/01/2027" }, undefined],
  ["yesterday as its date", { amount: 1, repaymentDate: "09/01/2027", chosen: [near] }, "passed"],
  ["a chosen deposit and no date", { amount: 40_000_000, chosen: [near] }, undefined],
  ["more than the chosen deposit can secure", { amount: 40_000_001, chosen: [near] }, "b.loan.open.validateAmount1"],
  [
    "the day on which the first chosen deposit ends as its date",
    { amount: 1, repaymentDate: "15/03/2027", chosen: [far, near] },
    undefined,
  ],
  [
    "a date after the first chosen deposit has ended",
    { amount: 1, repaymentDate: "16/03/2027", chosen: [far, near] },
    "b.loan.open.maxDate",
  ],
])("a loan with %s is checked before the bank is asked", (_, wish, problem) => {
  expect(loanProblem({ amount: 0, repaymentDate: "", chosen: [], ...wish }, offer)).toBe(problem);
});

test("while the deposits aren't loaded, no amount or date is refused", () => {
  expect(loanProblem({ amount: 1, repaymentDate: "01/01/2030", chosen: [] }, { pledges: [] })).toBeUndefined();
});

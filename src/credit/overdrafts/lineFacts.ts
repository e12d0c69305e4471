/*
 * Builds the rows of label and value that describe a line, formatting the limit as an amount and
 * passing the other fields on as they are, and supplies the label for what is left to draw.
 */
import { amountIn } from "../../screen/lists/listRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Fact } from "../creditDetail.ts";
import type { Line } from "./functions.ts";

/** What every page says of a line. */
export const lineFacts = (line: Line): Fact[] => [
  [getText("loanInfo.name"), line.ovdOwner],
  [getText("loanInfo.account"), line.ovdAccountNo],
  [say("Hạn mức vay (đ)", "Limit (d)"), amountIn(line.ovdLimit)],
  [getText("loanInfo.rate"), line.ovdInterest],
  [getText("loanInfo.info_17"), line.ovdStartDate],
  [getText("loanInfo.info_18"), line.ovdEndDate],
];

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

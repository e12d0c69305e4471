import type { RequestFields } from "../../backend/functions.ts";
import { runOrder } from "../../backend/order.ts";
import { say } from "../../texts/texts.ts";
import { sendVotingQuery } from "../currentCompetition.ts";

type VoteFunction = "competitionVote" | "competitionVote2" | "competitionVote3";

/**
 * Sends a vote or a prediction to the bank at once. If it costs money, ask the customer first.
 * `done` runs after a success and has to tell the customer of it. Other outcomes are shown automatically.
 */
export function sendVote<F extends VoteFunction>(fn: F, vote: RequestFields<F>, done: () => void): void {
  const whereToCheck = say(
    "Quý khách vui lòng xem lại số lượt và số dư trước khi bình chọn lại.",
    "Please look at the count and at your balance before you vote again.",
  );
  runOrder(fn, vote, { sendQuery: sendVotingQuery, done, whereToCheck });
}

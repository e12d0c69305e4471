import type { Ask } from "../../backend/functions.ts";
import { runOrder } from "../../backend/order.ts";
import { say } from "../../texts/texts.ts";
import { askVotes } from "../contest.ts";

type VoteFunction = "competitionVote" | "competitionVote2" | "competitionVote3";

/** Has the bank count a vote or a prediction. Some cost money. */
export function castVote<F extends VoteFunction>(fn: F, vote: Ask<F>, counted: () => void): void {
  const look = say(
    "Quý khách vui lòng xem lại số lượt và số dư trước khi bình chọn lại.",
    "Please look at the count and at your balance before you vote again.",
  );
  runOrder(fn, vote, { sendQuery: askVotes, done: counted, look });
}

import { type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { findIn } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { say } from "../../texts/texts.ts";
import { type Contest, hasSeveralVotes, SPECIAL } from "../contest.ts";
import type { Candidate, Tally } from "../functions.ts";

/** What a candidate's votes are called. */
export function countLabel(contest: Contest, candidate: Candidate): string {
  if (contest.competitionId === SPECIAL.favouriteTeam && !hasSeveralVotes(contest)) {
    return say("Số lượng bình chọn đội yêu thích nhất", "Votes for the favourite team");
  }
  return tallyOf(contest, candidate).competitionName || say("Lượt bình chọn", "Votes");
}

/** The votes of a candidate. The figure follows when one more is counted, wherever it stands. */
export const countOf = (contest: Contest, candidate: Candidate): Safe =>
  safe`<b class="votes" data-votes-of="${candidate.candidateId}">${written(contest, candidate)}</b>`;

/** The bank has counted a vote. */
export function countOneMore(contest: Contest, candidate: Candidate): void {
  const tally = tallyOf(contest, candidate);
  tally.generalVotedTotal = (readMoney(tally.generalVotedTotal) ?? 0) + 1;
  const places = findIn(undefined, `[data-votes-of="${CSS.escape(String(candidate.candidateId))}"]`);
  setValueElement(places, written(contest, candidate));
}

const written = (contest: Contest, candidate: Candidate): string => {
  const { generalVotedTotal } = tallyOf(contest, candidate);
  return plainMoney(generalVotedTotal) || String(generalVotedTotal || 0);
};

/** Where the bank keeps the count that matters here. */
function tallyOf(contest: Contest, candidate: Candidate): Tally {
  const [first = candidate] = toArrayObject(candidate.competitionVoteList);
  const isOwn = !hasSeveralVotes(contest) && (!contest.isSearchable || contest.competitionId === SPECIAL.favouriteTeam);
  return isOwn ? candidate : first;
}

import { imgSmallLoadingIcon, type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { findIn } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { say } from "../../texts/texts.ts";
import { type Contest, hasSeveralVotes, SPECIAL } from "../contest.ts";
import type { Candidate, Tally } from "../functions.ts";

/** The votes of a candidate, and what they are called. The figure follows when one more is counted, wherever it stands. */
export type Count = [label: string, figure: Safe];

/** As the candidate's own pages have it. */
export function countOf(contest: Contest, candidate: Candidate): Count {
  const tally = tallyOf(contest, candidate);
  return [labelOf(tally), figure(candidate, written(tally))];
}

/** As the list has it. */
export function listedCountOf(contest: Contest, candidate: Candidate): Count {
  const { isSearchable, isCached, competitionId } = contest;
  if (isSearchable && competitionId === SPECIAL.favouriteTeam && !hasSeveralVotes(contest)) {
    return [say("Số lượng bình chọn đội yêu thích nhất", "Votes for the favourite team"), figure(candidate, written(candidate))];
  }
  const tally = isSearchable ? firstTally(candidate) : tallyOf(contest, candidate);
  return [labelOf(tally), figure(candidate, isCached ? imgSmallLoadingIcon : written(tally))];
}

/** The bank has counted a vote. */
export function countOneMore(contest: Contest, candidate: Candidate): void {
  const tally = tallyOf(contest, candidate);
  if (!tally) return;
  tally.generalVotedTotal = (readMoney(tally.generalVotedTotal) ?? 0) + 1;
  const places = findIn(undefined, `[data-votes-of="${CSS.escape(String(candidate.candidateId))}"]`);
  setValueElement(places, written(tally));
}

/** Where the bank keeps the count that a vote raises. Not every candidate has one. */
const tallyOf = (contest: Contest, candidate: Candidate): Tally | undefined =>
  hasSeveralVotes(contest) ? firstTally(candidate) : candidate;

const firstTally = ({ competitionVoteList }: Candidate): Tally | undefined => toArrayObject(competitionVoteList)[0];

const labelOf = (tally?: Tally): string => (tally ? tally.competitionName || say("Lượt bình chọn", "Votes") : "");

const figure = ({ candidateId }: Candidate, shown: string | Safe): Safe =>
  safe`<b class="votes" data-votes-of="${candidateId}">${shown}</b>`;

const written = (tally?: Tally): string =>
  tally ? plainMoney(tally.generalVotedTotal) || String(tally.generalVotedTotal || 0) : "";

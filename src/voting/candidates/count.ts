import { imgSmallLoadingIcon, type Safe, safe } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { findIn } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { say } from "../../texts/texts.ts";
import { type CurrentCompetition, hasSeveralVotes, SPECIAL } from "../currentCompetition.ts";
import type { Candidate, Tally } from "../functions.ts";

/** The label and the number of a candidate's votes. `addCountedVote` updates the number wherever it is shown. */
export type VoteCount = [label: string, figure: Safe];

/** Returns a candidate's votes as their own pages show them. */
export function voteCount(competition: CurrentCompetition, candidate: Candidate): VoteCount {
  const tally = raisedTally(competition, candidate);
  return [tallyLabel(tally), figure(candidate, tallyText(tally))];
}

/** Returns a candidate's votes as the list shows them. */
export function listedVoteCount(competition: CurrentCompetition, candidate: Candidate): VoteCount {
  const { isSearchable, isCached, competitionId } = competition;
  if (isSearchable && competitionId === SPECIAL.favouriteTeam && !hasSeveralVotes(competition)) {
    return [
      say("Số lượng bình chọn đội yêu thích nhất", "Votes for the favourite team"),
      figure(candidate, tallyText(candidate)),
    ];
  }
  const tally = isSearchable ? firstTally(candidate) : raisedTally(competition, candidate);
  return [tallyLabel(tally), figure(candidate, isCached ? imgSmallLoadingIcon : tallyText(tally))];
}

/** Adds one to a candidate's votes, and to the number on all pages. For a vote that the bank has counted. */
export function addCountedVote(competition: CurrentCompetition, candidate: Candidate): void {
  const tally = raisedTally(competition, candidate);
  if (!tally) return;
  tally.generalVotedTotal = (readMoney(tally.generalVotedTotal) ?? 0) + 1;
  const places = findIn(undefined, `[data-votes-of="${CSS.escape(String(candidate.candidateId))}"]`);
  setValueElement(places, tallyText(tally));
}

/** Returns the number that a vote raises, or undefined if the candidate has none. */
const raisedTally = (competition: CurrentCompetition, candidate: Candidate): Tally | undefined =>
  hasSeveralVotes(competition) ? firstTally(candidate) : candidate;

const firstTally = ({ competitionVoteList }: Candidate): Tally | undefined => toArrayObject(competitionVoteList)[0];

const tallyLabel = (tally?: Tally): string => (tally ? tally.competitionName || say("Lượt bình chọn", "Votes") : "");

const figure = ({ candidateId }: Candidate, shown: string | Safe): Safe =>
  safe`<b class="votes" data-votes-of="${candidateId}">${shown}</b>`;

const tallyText = (tally?: Tally): string =>
  tally ? formatAmount(tally.generalVotedTotal) || String(tally.generalVotedTotal || 0) : "";

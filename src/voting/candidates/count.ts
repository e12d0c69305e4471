import { type SafeHtml, safe, smallLoadingIcon } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { findIn } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { say } from "../../texts/texts.ts";
import { type CurrentCompetition, hasSeveralChoices, SPECIAL } from "../currentCompetition.ts";
import type { Candidate, VoteCount } from "../functions.ts";

/** The label and the number of a candidate's votes. `raiseVoteCount` updates the number wherever it is shown. */
export type VoteCountFact = [label: string, number: SafeHtml];

/** Returns the label and the number of a candidate's votes, for the candidate's page and the vote page. */
export function voteCountFact(competition: CurrentCompetition, candidate: Candidate): VoteCountFact {
  const count = countToRaise(competition, candidate);
  return [countLabel(count), makeNumberHtml(candidate, countText(count))];
}

/**
 * Returns the label and the number of a candidate's votes, for the candidate's row in a list.
 * In a cached list, whose numbers may be outdated, a loading icon takes the place of the number.
 * The icon stays until the customer votes for this candidate, as no newer number is requested.
 */
export function listedVoteCountFact(competition: CurrentCompetition, candidate: Candidate): VoteCountFact {
  const { isSearchable, isCached, competitionId } = competition;
  if (isSearchable && competitionId === SPECIAL.favouriteTeam && !hasSeveralChoices(competition)) {
    return [
      say("Số lượng bình chọn đội yêu thích nhất", "Votes for the favourite team"),
      makeNumberHtml(candidate, countText(candidate)),
    ];
  }
  const count = isSearchable ? firstVoteCount(candidate) : countToRaise(competition, candidate);
  return [countLabel(count), makeNumberHtml(candidate, isCached ? smallLoadingIcon : countText(count))];
}

/** Adds one to a candidate's number of votes wherever the app shows it. Call it after the bank has accepted the vote. */
export function raiseVoteCount(competition: CurrentCompetition, candidate: Candidate): void {
  const count = countToRaise(competition, candidate);
  if (!count) return;
  count.generalVotedTotal = (readMoney(count.generalVotedTotal) ?? 0) + 1;
  const places = findIn(undefined, `[data-votes-of="${CSS.escape(String(candidate.candidateId))}"]`);
  writeValue(places, countText(count));
}

/** Returns the count that a vote raises, or undefined if the candidate has none. */
const countToRaise = (competition: CurrentCompetition, candidate: Candidate): VoteCount | undefined =>
  hasSeveralChoices(competition) ? firstVoteCount(candidate) : candidate;

const firstVoteCount = ({ competitionVoteList }: Candidate): VoteCount | undefined => toArray(competitionVoteList)[0];

const countLabel = (count?: VoteCount): string => (count ? count.competitionName || say("Lượt bình chọn", "Votes") : "");

const makeNumberHtml = ({ candidateId }: Candidate, shown: string | SafeHtml): SafeHtml =>
  safe`<b class="votes" data-votes-of="${candidateId}">${shown}</b>`;

const countText = (count?: VoteCount): string =>
  count ? formatAmount(count.generalVotedTotal) || String(count.generalVotedTotal || 0) : "";

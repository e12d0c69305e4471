import { TransactionService } from "../backend/adapter.ts";
import type { QueryFunction } from "../backend/query.ts";
import { startVisit, type Visit } from "../backend/visit.ts";
import type { Candidate, Id } from "./functions.ts";

export const VIEW = "pages/utility/vote";

/** Ids of the competitions that have pages or rules of their own. */
export const SPECIAL = {
  poster: "5",
  match: "23",
  pageant: "26",
  elsewhere: "50",
  favouriteTeam: "51",
  scores: ["53", "54"] as readonly string[],
};

/** The voting mode in which each candidate has several things to vote for. */
const SEVERAL_VOTES = "2";

/** The competition that the customer has open, with its candidates. */
export interface CurrentCompetition {
  visit: Visit;
  /** The id of the competition, or of the topic, whose candidates are shown. */
  competitionId: string;
  /** The competition's voting mode, which also applies to its topics. */
  voteMode: string;
  /** True if the page with all competitions is filled. A single competition may open without that page. */
  hasOverview?: boolean;
  candidates: Candidate[];
  /** True if the list of candidates has a search field. */
  isSearchable: boolean;
  /** True if the list came from the bank's cache, whose counts may be outdated. */
  isCached?: boolean;
  /** The candidate whose page is filled. */
  opened?: Candidate;
}

let currentCompetition: CurrentCompetition | undefined;

/** Sends a request of the voting service to the bank. */
export const sendVotingQuery: QueryFunction = (fn, request, handling) =>
  TransactionService.queryFunction(fn, { ...request, productCode: "VOTE_COMPETITION" }, handling);

/** Starts a visit to the competitions. The earlier one stays current until `setCurrentCompetition` is called. */
export function startCompetitionVisit(): CurrentCompetition {
  const visit = startVisit("voteEventPage", sendVotingQuery);
  return { visit, competitionId: "", voteMode: "", candidates: [], isSearchable: false };
}

/** Makes this competition the current one, and returns it. */
export function setCurrentCompetition(competition: CurrentCompetition): CurrentCompetition {
  currentCompetition = competition;
  return competition;
}

/** Returns the competition that the customer has open, or starts a new visit if there is none. */
export const getCurrentCompetition = (): CurrentCompetition =>
  currentCompetition ?? setCurrentCompetition(startCompetitionVisit());

/** True if each candidate has several things to vote for. */
export const hasSeveralVotes = ({ voteMode }: CurrentCompetition): boolean => voteMode === SEVERAL_VOTES;

/** True if voters are also asked how many people will vote like them. */
export const hasPrediction = (competition: CurrentCompetition): boolean =>
  competition.voteMode !== "" && !hasSeveralVotes(competition);

/** True if the customer predicts the scores of teams' matches. */
export const hasScorePredictions = ({ competitionId }: CurrentCompetition): boolean => SPECIAL.scores.includes(competitionId);

/** True if the candidates are teams. */
export const hasTeams = ({ competitionId }: CurrentCompetition): boolean =>
  [SPECIAL.favouriteTeam, ...SPECIAL.scores].includes(competitionId);

export const findCandidate = ({ candidates }: CurrentCompetition, id: Id): Candidate | undefined =>
  candidates.find(({ candidateId }) => String(candidateId) === String(id));

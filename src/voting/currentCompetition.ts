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
  unavailable: "50",
  favouriteTeam: "51",
  scores: ["53", "54"] as readonly string[],
};

const SEVERAL_CHOICES = "2";

/** The competition that the customer has open, with its candidates. */
export interface CurrentCompetition {
  visit: Visit;
  /** The id of the competition, or of the topic, whose candidates are shown. */
  competitionId: string;
  /** The competition's voting mode, which also applies to its topics. */
  voteMode: string;
  /** True if the list of competitions is filled. A single competition may open without that list. */
  isListFilled?: boolean;
  candidates: Candidate[];
  /** True if the list of candidates has a search field. */
  isSearchable: boolean;
  /** True if the list came from the bank's cache, whose counts may be outdated. */
  isCached?: boolean;
  /** The candidate whose page is filled. */
  openedCandidate?: Candidate;
}

let currentCompetition: CurrentCompetition | undefined;

/** Sends a request of the voting service to the bank, with the code that the bank expects from it. */
export const sendVotingQuery: QueryFunction = (fn, request, handling) =>
  TransactionService.queryFunction(fn, { ...request, productCode: "VOTE_COMPETITION" }, handling);

/** Starts a visit to the voting service and returns its state. Pass that to `setCurrentCompetition` when the first page can open. */
export function startVotingVisit(): CurrentCompetition {
  const visit = startVisit("voteEventPage", sendVotingQuery);
  return { visit, competitionId: "", voteMode: "", candidates: [], isSearchable: false };
}

/** Makes a competition the current one for all pages of the voting service, and returns it. */
export function setCurrentCompetition(competition: CurrentCompetition): CurrentCompetition {
  currentCompetition = competition;
  return competition;
}

/** Returns the competition that the customer has open, or starts a new visit if there is none. */
export const getCurrentCompetition = (): CurrentCompetition => currentCompetition ?? setCurrentCompetition(startVotingVisit());

/** True if there are several choices for each candidate, so that customers vote on the vote page. */
export const hasSeveralChoices = ({ voteMode }: CurrentCompetition): boolean => voteMode === SEVERAL_CHOICES;

/** True if customers predict on a candidate's page how many people will vote as they do. */
export const hasPrediction = (competition: CurrentCompetition): boolean =>
  competition.voteMode !== "" && !hasSeveralChoices(competition);

/** True if customers predict the scores of a team's matches. */
export const hasScores = ({ competitionId }: CurrentCompetition): boolean => SPECIAL.scores.includes(competitionId);

/** True if the candidates are teams. */
export const hasTeams = ({ competitionId }: CurrentCompetition): boolean =>
  [SPECIAL.favouriteTeam, ...SPECIAL.scores].includes(competitionId);

export const findCandidate = ({ candidates }: CurrentCompetition, id: Id): Candidate | undefined =>
  candidates.find(({ candidateId }) => String(candidateId) === String(id));

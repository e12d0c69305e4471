import type { Many } from "../core/values.ts";

/** An id as the bank sends it. */
export type Id = string | number;
type Figure = string | number;

/** A competition, or a topic of one. */
export interface Competition {
  competitionId?: Id;
  competitionName?: string;
  competitionImage?: string;
  /** Link to its page in the social network. */
  competitionDesc?: string;
  /** "COM": it has topics. */
  loadChild?: string;
  /** How its candidates are voted for: "2" when each has several things to vote for. */
  showVoteList?: string;
}

/** What can be voted for, or predicted, about a candidate. Entries of one group follow each other. */
export interface Choice {
  competitionId: Id;
  competitionName?: string;
  /** Of a group with a single vote: what is voted for. */
  competitionDesc?: string;
  groupId?: Id;
  /** "0" a single vote, "1" one choice of several, "2" any number of them. */
  groupType?: Id;
  groupName?: string;
  /** Titles of the two columns, with "|" between them. */
  groupDesc?: string;
  /** The group's guide, with formatting. */
  groupDesc2?: string;
  groupNote?: string;
}

/** What the customer has predicted before: how many people will vote the same way, and for a match its score. */
export interface Prediction {
  competitionId: Id;
  votedTogetherNumber?: Figure;
  votedPoint?: string;
}

export interface Attribute {
  attributeName?: string;
  attributeValue?: string;
  /** Decides where the attribute is shown: see candidates/attributes.ts. */
  attributeStatus?: Id;
}

/** A number of votes, and its label. */
export interface Tally {
  competitionName?: string;
  generalVotedTotal?: Figure;
}

export interface Candidate {
  candidateId: Id;
  candidateName?: string;
  candidateCode?: string;
  /** Usually the candidate's number, such as "SBD: 012". */
  candidateDesc?: string;
  candidateImage?: string;
  generalVotedTotal?: Figure;
  competitionVoteList?: Many<Tally>;
  attributes?: Many<Attribute>;
  /** A picture's value is its address. A video's holds two, of its still picture and of the video, with "|" between them. */
  images?: Many<Attribute>;
  videos?: Many<Attribute>;
}

/** A vote, or a prediction of how many people will vote in the same way. */
export interface Ballot {
  competitionId: Id;
  competitionName?: string;
  votedPoint: string;
  votedTogetherNumber: Figure;
}

interface About {
  competitionId: Id;
  candidateId: Id;
}

interface Candidates {
  request: { competitionId: Id };
  answer: { listCandidate?: Many<Candidate>; fromCache?: boolean | string };
}

interface Ballots {
  request: About & { candidateVotedList: Ballot[] };
  answer: object;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getCompetitionList: { request: object; answer: { listCompetition?: Many<Competition> } };
    /** The topics of a competition; for the match, its two questions. */
    getSubCompetitionList: { request: { competitionId: Id }; answer: { listCompetition?: Many<Competition> } };
    getSubCompetitionList2: { request: About; answer: { listCompetition?: Many<Choice> } };
    getCandidateList: Candidates;
    getCandidateList2: Candidates;
    getVotedTogetherNumber: { request: About; answer: { votedTogetherNumber?: Figure } };
    getVotedTogetherNumber2: { request: About; answer: { listCompetition?: Many<Prediction> } };
    competitionVote: {
      request: About & { votedTogetherNumber: Figure; votedPoint?: string; score1?: string; score2?: string };
      answer: object;
    };
    competitionVote2: Ballots;
    competitionVote3: Ballots;
  }
}

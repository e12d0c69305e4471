import type { OneOrMany } from "../core/values.ts";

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
  /** "COM" if the competition has topics, each with its own candidates. */
  loadChild?: string;
  /** The voting mode: "2" when there are several choices for each candidate. */
  showVoteList?: string;
}

/** What the customer can vote for, or predict, about a candidate. */
export interface Choice {
  competitionId: Id;
  competitionName?: string;
  /** What the customer votes for, in a group with a single vote. */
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

/** An earlier prediction of the customer: how many people will vote as they do, and for a match its score. */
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

/** A number of votes with its label. */
export interface VoteCount {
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
  competitionVoteList?: OneOrMany<VoteCount>;
  attributes?: OneOrMany<Attribute>;
  /** A picture's value is its address. A video's value is the addresses of a still picture and of the video, with "|" between them. */
  images?: OneOrMany<Attribute>;
  videos?: OneOrMany<Attribute>;
}

/** A vote, or a prediction of how many people will vote as the customer does. */
export interface Ballot {
  competitionId: Id;
  competitionName?: string;
  votedPoint: string;
  votedTogetherNumber: Figure;
}

interface CandidateIds {
  competitionId: Id;
  candidateId: Id;
}

interface CandidateListFunction {
  request: { competitionId: Id };
  answer: { listCandidate?: OneOrMany<Candidate>; fromCache?: boolean | string };
}

interface BallotFunction {
  request: CandidateIds & { candidateVotedList: Ballot[] };
  answer: object;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getCompetitionList: { request: object; answer: { listCompetition?: OneOrMany<Competition> } };
    /** Returns the topics of a competition, or the two questions about the match. */
    getSubCompetitionList: { request: { competitionId: Id }; answer: { listCompetition?: OneOrMany<Competition> } };
    getSubCompetitionList2: { request: CandidateIds; answer: { listCompetition?: OneOrMany<Choice> } };
    getCandidateList: CandidateListFunction;
    getCandidateList2: CandidateListFunction;
    getVotedTogetherNumber: { request: CandidateIds; answer: { votedTogetherNumber?: Figure } };
    getVotedTogetherNumber2: { request: CandidateIds; answer: { listCompetition?: OneOrMany<Prediction> } };
    competitionVote: {
      request: CandidateIds & { votedTogetherNumber: Figure; votedPoint?: string; score1?: string; score2?: string };
      answer: object;
    };
    competitionVote2: BallotFunction;
    competitionVote3: BallotFunction;
  }
}

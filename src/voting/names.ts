import { getDetailCandidate } from "./candidates/detail.ts";
import { getListCandidate, seeCandidatesAgain } from "./candidates/list.ts";
import { getCompetitionList, startVoting } from "./competitions/list.ts";
import { getSubCompetitionList } from "./competitions/topics.ts";
import { getSubCompetitionListU23VN } from "./votes/match.ts";
import { getSubCompetitionList2 } from "./votes/votePage.ts";
import "./voting.css";

export const names = {
  Votes: {
    init: startVoting,
    getCompetitionList,
    getSubCompetitionList,
    getListCandidate,
    getDetailCandidate,
    getSubCompetitionList2,
    getSubCompetitionListU23VN,
    seeCandidatesAgain,
  },
};

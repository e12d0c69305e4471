import { getListCandidate, seeCandidatesAgain } from "./candidates.ts";
import { getCompetitionList, init } from "./competitions.ts";
import { getDetailCandidate } from "./detail.ts";
import { getSubCompetitionListU23VN } from "./match.ts";
import { getSubCompetitionList } from "./topics.ts";
import { getSubCompetitionList2 } from "./votePage.ts";
import "./voting.css";

export const names = {
  Votes: {
    init,
    getCompetitionList,
    getSubCompetitionList,
    getListCandidate,
    getDetailCandidate,
    getSubCompetitionList2,
    getSubCompetitionListU23VN,
    seeCandidatesAgain,
  },
};

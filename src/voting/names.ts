import { openCandidatePage } from "./candidates/detail.ts";
import { openCandidateList, reopenCandidateList } from "./candidates/list.ts";
import { loadVoting, openCompetitions } from "./competitions/list.ts";
import { openTopics } from "./competitions/topics.ts";
import { openMatchPage } from "./votes/match.ts";
import { openVotePage } from "./votes/votePage.ts";
import "./voting.css";

/** The functions of voting that native and views call by name. */
export const names = {
  Votes: {
    init: loadVoting,
    getCompetitionList: openCompetitions,
    getSubCompetitionList: openTopics,
    getListCandidate: openCandidateList,
    getDetailCandidate: openCandidatePage,
    getSubCompetitionList2: openVotePage,
    getSubCompetitionListU23VN: openMatchPage,
    seeCandidatesAgain: reopenCandidateList,
  },
};

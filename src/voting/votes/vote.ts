import { focus, textOn } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { countOneMore } from "../candidates/count.ts";
import { type Contest, hasPrediction, hasSeveralVotes, SPECIAL } from "../contest.ts";
import type { Candidate } from "../functions.ts";
import { castVote } from "./castVote.ts";
import { showPrediction } from "./success.ts";
import { getSubCompetitionList2 } from "./votePage.ts";

const FIELD = "#candidateDetailPage_voteTogetherNumber";

/** What the button of a candidate's page does. */
export function vote(contest: Contest, candidate: Candidate): void {
  if (!isSignedIn()) popUp(getText("mes.login_require"), { label: getText("common.agree") });
  else if (contest.competitionId === SPECIAL.favouriteTeam) voteForTeam(contest, candidate);
  else if (hasSeveralVotes(contest)) getSubCompetitionList2(contest.competitionId, candidate.candidateId);
  else predict(contest, candidate);
}

function voteForTeam(contest: Contest, candidate: Candidate): void {
  const { competitionId } = contest;
  const ballot = { competitionId, competitionName: competitionId, votedPoint: "", votedTogetherNumber: "" };
  castVote("competitionVote3", { candidateVotedList: [ballot], candidateId: candidate.candidateId, competitionId }, () => {
    countOneMore(contest, candidate);
    showPersistentNotice(
      say("Bạn đã bình chọn đội tuyển yêu thích nhất thành công", "Your vote for the favourite team has been counted"),
    );
  });
}

function predict(contest: Contest, candidate: Candidate): void {
  const votedTogetherNumber = textOn(FIELD);
  const problem = predictionProblem(votedTogetherNumber);
  if (problem) return popUp(problem, { handler: () => hasPrediction(contest) && focus(FIELD) });
  const { competitionId } = contest;
  castVote("competitionVote", { votedTogetherNumber, candidateId: candidate.candidateId, competitionId }, () =>
    showPrediction(candidate, votedTogetherNumber),
  );
}

function predictionProblem(typed: string): string | undefined {
  if (!typed) {
    return say("Quý khách chưa nhập số người bình chọn giống mình", "Please enter how many people will vote like you");
  }
  if (!/^\d+$/.test(typed) || Number(typed) < 1) {
    return say("Số người bình chọn giống bạn phải từ 1 trở lên", "At least one person must vote like you");
  }
}

import { focusInput, readFieldForBank } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { raiseVoteCount } from "../candidates/count.ts";
import { type CurrentCompetition, hasPrediction, hasSeveralChoices, SPECIAL } from "../currentCompetition.ts";
import type { Candidate } from "../functions.ts";
import { openSinglePredictionReceipt } from "./receipts.ts";
import { sendVote } from "./sendVote.ts";
import { openVotePage } from "./votePage.ts";

const FIELD = "#candidateDetailPage_voteTogetherNumber";

/**
 * Handles a tap on the vote button of a candidate's page. A signed-out customer only sees a message.
 * In the vote for the favourite team, sends the vote at once. In competitions with several choices for each candidate, opens the vote page.
 * In all others, sends the prediction that the customer has typed on the candidate's page.
 */
export function voteForCandidate(competition: CurrentCompetition, candidate: Candidate): void {
  if (!isSignedIn()) popUp(getText("mes.login_require"), { label: getText("common.agree") });
  else if (competition.competitionId === SPECIAL.favouriteTeam) voteForTeam(competition, candidate);
  else if (hasSeveralChoices(competition)) openVotePage(competition.competitionId, candidate.candidateId);
  else sendPrediction(competition, candidate);
}

function voteForTeam(competition: CurrentCompetition, candidate: Candidate): void {
  const { competitionId } = competition;
  const ballot = { competitionId, competitionName: competitionId, votedPoint: "", votedTogetherNumber: "" };
  sendVote("competitionVote3", { candidateVotedList: [ballot], candidateId: candidate.candidateId, competitionId }, () => {
    raiseVoteCount(competition, candidate);
    showPersistentNotice(
      say("Bạn đã bình chọn đội tuyển yêu thích nhất thành công", "Your vote for the favourite team has been counted"),
    );
  });
}

function sendPrediction(competition: CurrentCompetition, candidate: Candidate): void {
  const votedTogetherNumber = readFieldForBank(FIELD);
  const problem = predictionProblem(votedTogetherNumber);
  if (problem) return popUp(problem, { handler: () => hasPrediction(competition) && focusInput(FIELD) });
  const { competitionId } = competition;
  sendVote("competitionVote", { votedTogetherNumber, candidateId: candidate.candidateId, competitionId }, () =>
    openSinglePredictionReceipt(candidate, votedTogetherNumber),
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

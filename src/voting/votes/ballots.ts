import { PARTNERS } from "../../core/constants.ts";
import { fillHtml, safe, toSafeHtml } from "../../core/markup.ts";
import { format } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { raiseVoteCount } from "../candidates/count.ts";
import { numberLine } from "../candidates/number.ts";
import { type CurrentCompetition, SPECIAL } from "../currentCompetition.ts";
import type { Ballot, Candidate } from "../functions.ts";
import type { ChoiceFields } from "./choiceFields.ts";
import type { Group } from "./groups.ts";
import { openPredictionsReceipt } from "./receipts.ts";
import { sendVote } from "./sendVote.ts";

/** Returns what a number of votes or predictions costs, in đồng. Only the pageant takes money, for its organisers. */
const costOf = ({ competitionId }: CurrentCompetition, count: number) => (competitionId === SPECIAL.pageant ? count * 2000 : 0);
/** Returns the cost of one vote, as the dialogs write it. */
const costOfOne = () => say("2.000", "2,000");

/**
 * Sends the customer's vote in a group of the vote page that has only a vote button and nothing to choose. Then shows a message.
 * If the vote costs money, the customer must first confirm twice.
 * The vote is for the last of the group's `choices`. `firstChoice` only has the text for the message.
 */
export function sendGroupVote(competition: CurrentCompetition, candidate: Candidate, { firstChoice, choices }: Group): void {
  const { competitionId, competitionName } = choices.at(-1) ?? firstChoice;
  const ballot = { competitionId, competitionName, votedPoint: "", votedTogetherNumber: 0 };
  const done = () => {
    raiseVoteCount(competition, candidate);
    showPersistentNotice(format(say("Bình chọn {0} thành công", "Your vote has been counted: {0}"), firstChoice.competitionDesc));
  };
  const confirmVote = (agreed: () => void) => confirmCost(competition, candidate, voteWording, costOfOne(), agreed);
  confirmVote(() => confirmVote(() => sendBallots(competition, candidate, [ballot], done)));
}

/** Sends predictions for the choices that the customer has picked. If they cost money, the customer must first confirm twice. */
export function sendPickedPredictions(competition: CurrentCompetition, candidate: Candidate, choices: ChoiceFields[]): void {
  confirmCost(competition, candidate, predictionWording, costOfOne(), () => sendIfComplete(competition, candidate, choices));
}

function sendIfComplete(competition: CurrentCompetition, candidate: Candidate, choices: ChoiceFields[]): void {
  const picked = choices.filter((choice) => choice.isPicked());
  const incomplete = picked.find((choice) => Number(choice.count()) < 1);
  if (incomplete) {
    const name = incomplete.choice.competitionName || say("đã chọn", "your choice");
    return popUp(`${say("Quý khách chưa nhập số dự đoán cho", "Please enter a number for")} ${name}`);
  }
  const ballots = picked.map(({ choice: { competitionId, competitionName }, count }) => ({
    competitionId,
    competitionName,
    votedPoint: "",
    votedTogetherNumber: Number(count()),
  }));
  sendPredictions(competition, candidate, ballots);
}

/**
 * Sends predictions about a candidate after the customer has agreed to their total cost, if any. Then opens the receipt.
 * If `ballots` is empty, only asks the customer to make a prediction first.
 */
export function sendPredictions(competition: CurrentCompetition, candidate: Candidate, ballots: Ballot[]): void {
  if (ballots.length === 0) return popUp(say("Quý khách chưa chọn nội dung dự đoán", "Please make a prediction first"));
  const donation = costOf(competition, ballots.length);
  confirmCost(competition, candidate, predictionWording, formatAmount(donation), () =>
    sendBallots(competition, candidate, ballots, () => openPredictionsReceipt(competition, candidate, ballots, donation)),
  );
}

const sendBallots = (
  { competitionId }: CurrentCompetition,
  { candidateId }: Candidate,
  candidateVotedList: Ballot[],
  done: () => void,
) => sendVote("competitionVote2", { candidateVotedList, candidateId, competitionId }, done);

interface Wording {
  title(): string;
  /** {0} is the candidate, {1} the amount, {2} the pageant. */
  question(): string;
}

const voteWording: Wording = {
  title: () => say("Xác nhận bình chọn", "Confirm your vote"),
  question: () =>
    say(
      "Bạn bình chọn cho thí sinh: {0} và ủng hộ {1}\u00a0VNĐ cho Ban tổ chức cuộc thi {2}.",
      "You vote for {0} and give {1}\u00a0VND to the organisers of {2}.",
    ),
};

const predictionWording: Wording = {
  title: () => say("Xác nhận dự đoán", "Confirm your prediction"),
  question: () =>
    say(
      "Bạn dự đoán kết quả bình chọn cho thí sinh: {0} và ủng hộ {1}\u00a0VNĐ cho Ban tổ chức cuộc thi {2}.",
      "You predict the votes for {0} and give {1}\u00a0VND to the organisers of {2}.",
    ),
};

/** Runs `agreed` once the customer agrees to the cost of their votes, or at once if voting is free. */
function confirmCost(
  competition: CurrentCompetition,
  candidate: Candidate,
  wording: Wording,
  amount: string,
  agreed: () => void,
): void {
  if (costOf(competition, 1) === 0) return agreed();
  const name = safe`<b>${[candidate.candidateName, numberLine(candidate)].filter(Boolean).join(", ")}</b>`;
  const question = fillHtml(toSafeHtml(wording.question()), name, amount, PARTNERS.pageant).html;
  confirm(question, { title: wording.title(), labelClose: getText("wl.cancel"), handler: agreed });
}

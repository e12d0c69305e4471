import { SETTING } from "../../core/constants.ts";
import { fill, safe, toSafeHtml } from "../../core/markup.ts";
import { format } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { addCountedVote } from "../candidates/count.ts";
import { numberLine } from "../candidates/number.ts";
import { type CurrentCompetition, SPECIAL } from "../currentCompetition.ts";
import type { Ballot, Candidate } from "../functions.ts";
import type { Group } from "./groups.ts";
import type { ListChoice } from "./picks.ts";
import { sendVote } from "./sendVote.ts";
import { showPredictionListReceipt } from "./success.ts";

/** Returns what so many votes or predictions cost, in đồng. Only the pageant takes money, for its organisers. */
const costOf = ({ competitionId }: CurrentCompetition, count: number) => (competitionId === SPECIAL.pageant ? count * 2000 : 0);
/** Returns the cost of one vote, as the dialogs write it. */
const costOfOne = () => say("2.000", "2,000");

/** Sends the vote of a group that has just one. If it costs money, the customer has to agree twice. */
export function voteForGroup(competition: CurrentCompetition, candidate: Candidate, { first, choices }: Group): void {
  const { competitionId, competitionName } = choices.at(-1) ?? first;
  const ballot = { competitionId, competitionName, votedPoint: "", votedTogetherNumber: 0 };
  const done = () => {
    addCountedVote(competition, candidate);
    showPersistentNotice(format(say("Bình chọn {0} thành công", "Your vote has been counted: {0}"), first.competitionDesc));
  };
  const ask = (agreed: () => void) => confirmCost(competition, candidate, voteWording, costOfOne(), agreed);
  ask(() => ask(() => sendBallots(competition, candidate, [ballot], done)));
}

/** Sends the predictions picked in the lists, once the customer agrees to the cost of one, and then to the total. */
export function sendPickedChoices(competition: CurrentCompetition, candidate: Candidate, picks: ListChoice[]): void {
  confirmCost(competition, candidate, predictionWording, costOfOne(), () => checkPickedChoices(competition, candidate, picks));
}

function checkPickedChoices(competition: CurrentCompetition, candidate: Candidate, picks: ListChoice[]): void {
  const picked = picks.filter((pick) => pick.isPicked());
  const missing = picked.find((pick) => Number(pick.count()) < 1);
  if (missing) {
    const name = missing.choice.competitionName || say("đã chọn", "your choice");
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

/** Sends predictions once the customer agrees to the total cost, and shows the receipt. */
export function sendPredictions(competition: CurrentCompetition, candidate: Candidate, ballots: Ballot[]): void {
  if (ballots.length === 0) return popUp(say("Quý khách chưa chọn nội dung dự đoán", "Please make a prediction first"));
  const support = costOf(competition, ballots.length);
  confirmCost(competition, candidate, predictionWording, formatAmount(support), () =>
    sendBallots(competition, candidate, ballots, () => showPredictionListReceipt(competition, candidate, ballots, support)),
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
  const question = fill(toSafeHtml(wording.question()), name, amount, SETTING.pageant).html;
  confirm(question, {
    title: wording.title(),
    labelClose: getText("wl.cancel"),
    handler: agreed,
  });
}

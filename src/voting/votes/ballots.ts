import { SETTING } from "../../core/constants.ts";
import { fill, formatted, safe } from "../../core/markup.ts";
import { format } from "../../core/values.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import { confirm, popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { countOneMore } from "../candidates/count.ts";
import { codeOf } from "../candidates/number.ts";
import { type Contest, SPECIAL } from "../contest.ts";
import type { Ballot, Candidate } from "../functions.ts";
import { castVote } from "./castVote.ts";
import type { Group } from "./groups.ts";
import type { Pick } from "./picks.ts";
import { showPredictions } from "./success.ts";

/** What each vote and each prediction of the pageant gives to its organisers, in đồng. Elsewhere they are free. */
const supportFor = ({ competitionId }: Contest, votes: number) => (competitionId === SPECIAL.pageant ? votes * 2000 : 0);
/** The same for one, as the questions write it. */
const forOne = () => say("2.000", "2,000");

/** A vote in a group that has just one. */
export function voteForGroup(contest: Contest, candidate: Candidate, { first, choices }: Group): void {
  const { competitionId, competitionName } = choices.at(-1) ?? first;
  const ballot = { competitionId, competitionName, votedPoint: "", votedTogetherNumber: 0 };
  const counted = () => {
    countOneMore(contest, candidate);
    showPersistentNotice(format(say("Bình chọn {0} thành công", "Your vote has been counted: {0}"), first.competitionDesc));
  };
  const ask = (agreed: () => void) => agreeToSupport(contest, candidate, votes, forOne(), agreed);
  ask(() => ask(() => send(contest, candidate, [ballot], counted)));
}

/** All that has been picked in the lists. */
export function sendPicks(contest: Contest, candidate: Candidate, picks: Pick[]): void {
  agreeToSupport(contest, candidate, predicts, forOne(), () => collectPicks(contest, candidate, picks));
}

function collectPicks(contest: Contest, candidate: Candidate, picks: Pick[]): void {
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
  sendPredictions(contest, candidate, ballots);
}

export function sendPredictions(contest: Contest, candidate: Candidate, ballots: Ballot[]): void {
  if (ballots.length === 0) return popUp(say("Quý khách chưa chọn nội dung dự đoán", "Please make a prediction first"));
  const support = supportFor(contest, ballots.length);
  agreeToSupport(contest, candidate, predicts, plainMoney(support), () =>
    send(contest, candidate, ballots, () => showPredictions(contest, candidate, ballots, support)),
  );
}

const send = ({ competitionId }: Contest, { candidateId }: Candidate, candidateVotedList: Ballot[], counted: () => void) =>
  castVote("competitionVote2", { candidateVotedList, candidateId, competitionId }, counted);

interface Wording {
  title(): string;
  /** {0} is the candidate, {1} the amount, {2} the pageant. */
  question(): string;
}

const votes: Wording = {
  title: () => say("Xác nhận bình chọn", "Confirm your vote"),
  question: () =>
    say(
      "Bạn bình chọn cho thí sinh: {0} và ủng hộ {1}\u00a0VNĐ cho Ban tổ chức cuộc thi {2}.",
      "You vote for {0} and give {1}\u00a0VND to the organisers of {2}.",
    ),
};

const predicts: Wording = {
  title: () => say("Xác nhận dự đoán", "Confirm your prediction"),
  question: () =>
    say(
      "Bạn dự đoán kết quả bình chọn cho thí sinh: {0} và ủng hộ {1}\u00a0VNĐ cho Ban tổ chức cuộc thi {2}.",
      "You predict the votes for {0} and give {1}\u00a0VND to the organisers of {2}.",
    ),
};

/** Votes that cost money are asked about twice: at the tap with what one costs, and then with the sum of all that is sent. */
function agreeToSupport(contest: Contest, candidate: Candidate, wording: Wording, amount: string, agreed: () => void): void {
  if (supportFor(contest, 1) === 0) return agreed();
  const name = safe`<b>${[candidate.candidateName, codeOf(candidate)].filter(Boolean).join(", ")}</b>`;
  const question = fill(formatted(wording.question()), name, amount, SETTING.pageant).html;
  confirm(question, {
    title: wording.title(),
    labelClose: getText("wl.cancel"),
    handler: agreed,
  });
}

import { callNamed } from "../../core/names.ts";
import { format, toArrayObject } from "../../core/values.ts";
import { amountInput } from "../../platform/widgets/amountInput.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { setValueElement, textOn } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { forgetPages } from "../../screen/pages/history.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { contestOnScreen, VIEW } from "../contest.ts";
import type { Competition, Id, Prediction } from "../functions.ts";
import { castVote } from "./castVote.ts";
import { earlierCount } from "./groups.ts";

// One match of Vietnam's U23 squad, with two questions about it: whether the squad wins the title, and the score.

const PAGE = "voteDetail2Page";
/** Stands for the squad in every request. */
const SQUAD = 70;
/** People who may be predicted to say the same. */
const MOST = 99_999_999;

/** In the bank's order, which the page shares. Earlier predictions name them by these ids. */
const QUESTIONS = [
  { id: "24", hasScore: false, label: () => say("Dự đoán U23 Việt Nam vô địch", "Will Vietnam U23 win the title?") },
  { id: "25", hasScore: true, label: () => say("Dự đoán tỷ số trận đấu", "The score of the match") },
];

export const getSubCompetitionListU23VN = signedIn(openMatch);

function openMatch(competitionId: Id): void {
  const { visit } = contestOnScreen();
  loadPage(VIEW, () =>
    visit.ask(
      "getSubCompetitionList",
      { competitionId },
      {
        done({ listCompetition }) {
          showQuestions(toArrayObject(listCompetition));
          visit.load(
            "getVotedTogetherNumber2",
            { candidateId: SQUAD, competitionId: Number(competitionId) },
            { done: (answer) => showEarlier(toArrayObject(answer.listCompetition)) },
          );
        },
      },
    ),
  );
}

function showQuestions(competitions: Competition[]): void {
  for (const field of findIn(PAGE, "input")) setValueElement(field, "");
  setValueElement(`#${PAGE}_score`, "");
  for (const field of scoreFields()) bindEvent(field, "input", showScore);
  for (const [i, question] of QUESTIONS.entries()) {
    const place = i + 1;
    const { competitionId } = competitions[i] ?? {};
    setValueElement(`#${PAGE}_oldVote${place}`, "");
    showIf(`${PAGE}_question${place}`, competitionId);
    for (const field of countFields(place)) amountInput(field, MOST);
    bindClick(`#${PAGE}_voteBtn${place}`, () => predict(question, place, Number(competitionId)));
  }
  changePage(PAGE);
}

const countFields = (place: number) => find(`${PAGE}_voteInput${place}`).filter((el) => el instanceof HTMLInputElement);

const scoreFields = () => [1, 2].map((team) => `#${PAGE}_scoreTeam${team}`);

const goalsTyped = () => scoreFields().map(textOn);

const showScore = () => setValueElement(`#${PAGE}_score`, goalsTyped().join(":"));

function showEarlier(predictions: Prediction[]): void {
  for (const [i, { id, hasScore }] of QUESTIONS.entries()) {
    const count = earlierCount(predictions, id);
    if (!count) continue;
    setValueElement(`#${PAGE}_oldVote${i + 1}`, `${count} *`);
    const { votedPoint } = predictions.find(({ competitionId }) => String(competitionId) === id) ?? {};
    const isTyping = goalsTyped().some(Boolean);
    if (!hasScore || !votedPoint || isTyping) continue;
    const goals = votedPoint.split("-");
    for (const [team, field] of scoreFields().entries()) setValueElement(field, goals[team]?.replace(/\D/g, ""));
    showScore();
  }
}

function predict({ hasScore, label }: (typeof QUESTIONS)[number], place: number, competitionId: number): void {
  const [count = ""] = countFields(place).map((field) => amountInput(field, MOST).get());
  if (!count) {
    const wanted = say("Quý khách chưa nhập số người dự đoán giống mình:", "Please enter how many people will say the same:");
    return popUp(`${wanted} ${label()}`);
  }
  const [score1 = "", score2 = ""] = goalsTyped();
  const score = hasScore ? { votedPoint: `VN${score1}-UZ${score2}`, score1, score2 } : {};
  const prediction = { candidateId: SQUAD, competitionId, votedTogetherNumber: Number(count), ...score };
  castVote("competitionVote", prediction, () =>
    showPersistentNotice(format(say("{0}: đã ghi nhận thành công", "Your prediction has been recorded: {0}"), label()), {
      handler: beginAgain,
    }),
  );
}

function beginAgain(): void {
  forgetPages();
  callNamed("Votes.getCompetitionList", []);
}

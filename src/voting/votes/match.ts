import { callByName } from "../../core/names.ts";
import { format, toArray } from "../../core/values.ts";
import { makeAmountInput } from "../../platform/widgets/amountInput.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { readFieldForBank, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { clearHistory } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { getCurrentCompetition, VIEW } from "../currentCompetition.ts";
import type { Competition, Id, Prediction } from "../functions.ts";
import { earlierPrediction } from "./groups.ts";
import { sendVote } from "./sendVote.ts";

// The page for a match of Vietnam's U23 squad, on which the customer makes two predictions: whether it wins the title, and the score

const PAGE = "voteDetail2Page";
const SQUAD_ID = 70;
const MAX_PEOPLE = 99_999_999;

/** The two questions, in the order of the bank and of the page. Earlier predictions refer to them by these ids. */
const QUESTIONS = [
  { id: "24", hasScore: false, label: () => say("Dự đoán U23 Việt Nam vô địch", "Will Vietnam U23 win the title?") },
  { id: "25", hasScore: true, label: () => say("Dự đoán tỷ số trận đấu", "The score of the match") },
];

/** Opens the page for predictions about the match of Vietnam's U23 squad, after a sign-in if needed. */
export const openMatchPage = signedIn(loadMatchPage);

function loadMatchPage(competitionId: Id): void {
  const { visit } = getCurrentCompetition();
  loadView(VIEW, () =>
    visit.ask(
      "getSubCompetitionList",
      { competitionId },
      {
        done({ listCompetition }) {
          openQuestions(toArray(listCompetition));
          visit.load(
            "getVotedTogetherNumber2",
            { candidateId: SQUAD_ID, competitionId: Number(competitionId) },
            { done: (answer) => showEarlierPredictions(toArray(answer.listCompetition)) },
          );
        },
      },
    ),
  );
}

function openQuestions(competitions: Competition[]): void {
  for (const field of findIn(PAGE, "input")) writeValue(field, "");
  writeValue(`#${PAGE}_score`, "");
  for (const field of scoreFields()) bindEvent(field, "input", showScore);
  for (const [i, question] of QUESTIONS.entries()) {
    const place = i + 1;
    const { competitionId } = competitions[i] ?? {};
    writeValue(`#${PAGE}_oldVote${place}`, "");
    showIf(`${PAGE}_question${place}`, competitionId);
    for (const field of countFields(place)) makeAmountInput(field, MAX_PEOPLE);
    bindClick(`#${PAGE}_voteBtn${place}`, () => sendPrediction(question, place, Number(competitionId)));
  }
  changePage(PAGE);
}

const countFields = (place: number) => find(`${PAGE}_voteInput${place}`).filter((el) => el instanceof HTMLInputElement);

const scoreFields = () => [1, 2].map((team) => `#${PAGE}_scoreTeam${team}`);

const goalsTyped = () => scoreFields().map(readFieldForBank);

const showScore = () => writeValue(`#${PAGE}_score`, goalsTyped().join(":"));

function showEarlierPredictions(predictions: Prediction[]): void {
  for (const [i, { id, hasScore }] of QUESTIONS.entries()) {
    const count = earlierPrediction(predictions, id);
    if (!count) continue;
    writeValue(`#${PAGE}_oldVote${i + 1}`, `${count} *`);
    const { votedPoint } = predictions.find(({ competitionId }) => String(competitionId) === id) ?? {};
    const isTyping = goalsTyped().some(Boolean);
    if (!hasScore || !votedPoint || isTyping) continue;
    const goals = votedPoint.split("-");
    for (const [team, field] of scoreFields().entries()) writeValue(field, goals[team]?.replace(/\D/g, ""));
    showScore();
  }
}

function sendPrediction({ hasScore, label }: (typeof QUESTIONS)[number], place: number, competitionId: number): void {
  const [count = ""] = countFields(place).map((field) => makeAmountInput(field, MAX_PEOPLE).get());
  if (!count) {
    const message = say("Quý khách chưa nhập số người dự đoán giống mình:", "Please enter how many people will say the same:");
    return popUp(`${message} ${label()}`);
  }
  const [score1 = "", score2 = ""] = goalsTyped();
  const score = hasScore ? { votedPoint: `VN${score1}-UZ${score2}`, score1, score2 } : {};
  const prediction = { candidateId: SQUAD_ID, competitionId, votedTogetherNumber: Number(count), ...score };
  sendVote("competitionVote", prediction, () =>
    showPersistentNotice(format(say("{0}: đã ghi nhận thành công", "Your prediction has been recorded: {0}"), label()), {
      handler: reopenCompetitions,
    }),
  );
}

function reopenCompetitions(): void {
  clearHistory();
  callByName("Votes.getCompetitionList", []);
}

import { bankTextToHtml, type SafeHtml, safe } from "../../core/markup.ts";
import { makeAmountInput } from "../../platform/widgets/amountInput.ts";
import { findIn } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { CurrentCompetition } from "../currentCompetition.ts";
import type { Candidate, Choice, Prediction } from "../functions.ts";
import { sendPredictions } from "./ballots.ts";
import { MAX_VOTERS } from "./choiceFields.ts";
import { earlierPrediction } from "./groups.ts";

const PAGE = "voteScorePage";

/**
 * Opens the page on which the customer predicts the scores of a team's matches. Their earlier predictions are shown below the fields.
 * The page's view must be loaded already.
 */
export function openScorePage(
  competition: CurrentCompetition,
  candidate: Candidate,
  matches: Choice[],
  earlierPredictions: Prediction[],
): void {
  writeValue(`#${PAGE}_name`, candidate.candidateName);
  writeValue(`#${PAGE}_matches`, safe`${matches.map((match) => makeMatchHtml(match, earlierPredictions))}`);
  const cards = findIn(`${PAGE}_matches`, "section").map(makeFieldReader);
  bindClick(`#${PAGE}_predict`, () => {
    const predicted = matches.flatMap((match, i) => {
      const [home = "", away = "", count = ""] = cards[i]?.() ?? [];
      return home || away || count ? { match, home, away, count } : [];
    });
    const incomplete = predicted.find(({ home, away, count }) => !home || !away || !count);
    if (incomplete) {
      const text = say("Quý khách vui lòng nhập đủ tỷ số và số người cho", "Please enter the score and the number of people for");
      return popUp(`${text} ${incomplete.match.competitionName}`);
    }
    const ballots = predicted.map(({ match: { competitionId, competitionName }, home, away, count }) => ({
      competitionId,
      competitionName,
      votedPoint: `${home}-${away}`,
      votedTogetherNumber: Number(count),
    }));
    sendPredictions(competition, candidate, ballots);
  });
  changePage(PAGE);
}

function makeMatchHtml({ competitionId, competitionName }: Choice, predictions: Prediction[]): SafeHtml {
  const earlier = predictions.find((prediction) => String(prediction.competitionId) === String(competitionId));
  const count = earlierPrediction(predictions, competitionId);
  const goals = (label: string) =>
    safe`<label><input type="tel" data-type="digits" maxlength="2" autocomplete="off" aria-label="${competitionName}: ${label}"></label>`;
  const id = `${PAGE}_count${competitionId}`;
  return safe`<section class="card"><h2 class="center">${bankTextToHtml(competitionName)}</h2>
    <div class="score">${goals(say("bàn thắng đội thứ nhất", "goals of the first team"))}<b>:</b>${goals(say("bàn thắng đội thứ hai", "goals of the second team"))}</div>
    <div class="field"><label for="${id}">${say("Số người dự đoán giống bạn", "How many people will say the same?")}</label>
      <input type="tel" id="${id}" maxlength="9" autocomplete="off" placeholder="${say("Nhập số", "Number")}">
      ${count && safe`<p class="hint">${say("Đã dự đoán:", "Predicted:")} ${earlier?.votedPoint} · ${count}</p>`}</div></section>`;
}

/** Returns a function that reads a match's fields: the goals of both teams, and the number of people. */
function makeFieldReader(card: HTMLElement): () => string[] {
  const [home, away, field] = findIn(card, "input").filter((el) => el instanceof HTMLInputElement);
  const count = field && makeAmountInput(field, MAX_VOTERS);
  return () => [home?.value ?? "", away?.value ?? "", count?.get() ?? ""];
}

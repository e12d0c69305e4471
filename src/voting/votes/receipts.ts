import { fillAndOpenReceipt } from "../../backend/result.ts";
import { bankTextToHtml, text } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { formatAmount, formatWithCurrency } from "../../platform/widgets/money.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { addToHistory, pageHistory } from "../../screen/pages/history.ts";
import { say } from "../../texts/texts.ts";
import { numberLine } from "../candidates/number.ts";
import type { CurrentCompetition } from "../currentCompetition.ts";
import type { Ballot, Candidate } from "../functions.ts";
import { loadPicturesInView, makePictureHtml } from "../pictures.ts";

/** Opens the receipt for a prediction from a candidate's page. `predictedCount` is the customer's guess of how many people vote alike. */
export function openSinglePredictionReceipt(candidate: Candidate, predictedCount: string): void {
  const [first] = toArray(candidate.attributes);
  const label = say("Dự đoán số người bình chọn giống bạn", "How many people will vote like you?");
  const facts: Fact[] = [
    [text(bankTextToHtml(first?.attributeName)), bankTextToHtml(first?.attributeValue)],
    [label, formatAmount(predictedCount)],
  ];
  showReceipt("voteCandidateSuccessPage", candidate, facts, pageHistory());
}

/** Opens the receipt for predictions. `donation` is in đồng. Back leads to the list of competitions if that was shown, else to native. */
export function openPredictionsReceipt(
  { isListFilled }: CurrentCompetition,
  candidate: Candidate,
  ballots: Ballot[],
  donation: number,
): void {
  const facts = ballots.flatMap(({ competitionName, votedPoint, votedTogetherNumber }): Fact[] => {
    const count = Number(votedTogetherNumber) > 0 && formatAmount(votedTogetherNumber);
    if (!competitionName || !count) return [];
    return votedPoint
      ? [[competitionName, `${votedPoint} · ${count} ${say("người", "people")}`]]
      : [[`${say("Số lượt dự đoán", "Predicted votes for")} ${competitionName}`, count]];
  });
  const donationFact: Fact = [say("Ủng hộ Ban tổ chức", "Given to the organisers"), donation > 0 && formatWithCurrency(donation)];
  showReceipt("voteCandidateSuccessPage2", candidate, [...facts, donationFact], isListFilled ? ["voteEventPage"] : []);
}

/** Opens a receipt from which back leads to `earlierPages`. From other receipts, back leads to native. */
function showReceipt(page: string, candidate: Candidate, facts: Fact[], earlierPages: readonly string[]): void {
  const fill = () => {
    writeValue(`#${page}_candidateName`, candidate.candidateName);
    writeValue(`#${page}_candidateCode`, numberLine(candidate));
    writeValue(`#${page}_image`, makePictureHtml(`${page}_picture`, candidate.candidateImage));
    writeValue(`#${page}_detail`, factRows(facts));
    loadPicturesInView(page);
  };
  fillAndOpenReceipt(page, fill, { successSeen: () => [...earlierPages, page].forEach(addToHistory) });
}

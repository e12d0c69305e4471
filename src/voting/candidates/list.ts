import type { Answer } from "../../backend/functions.ts";
import { bankTextToHtml, type SafeHtml, safe, toSafeHtml } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { findIn } from "../../screen/elements.ts";
import { clearElement, writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { restartHistoryAtHome } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import {
  type CurrentCompetition,
  getCurrentCompetition,
  hasScores,
  hasSeveralChoices,
  hasTeams,
  SPECIAL,
  VIEW,
} from "../currentCompetition.ts";
import type { Candidate, Id } from "../functions.ts";
import { loadPicturesInView, makePictureHtml } from "../pictures.ts";
import { openVotePage } from "../votes/votePage.ts";
import { attributesFor } from "./attributes.ts";
import { listedVoteCountFact } from "./count.ts";
import { openCandidatePage } from "./detail.ts";
import { candidateNumber } from "./number.ts";

const PAGE = "candidateEventPage";
const SEARCHABLE_PAGE = "candidateEvent2Page";
const SEARCHABLE_FROM = 30;

/**
 * Opens the list of candidates of the current competition, whose `voteMode` has to be set, or of one of its topics.
 * For a topic, `competitionId` is the topic's id.
 */
export function openCandidateList(competitionId: Id): void {
  const competition = getCurrentCompetition();
  const done = ({ listCandidate, fromCache }: Answer<"getCandidateList2">) => {
    competition.competitionId = String(competitionId);
    competition.candidates = toArray(listCandidate);
    competition.isCached = hasSeveralChoices(competition) && String(fromCache) === "true";
    openFilledList(competition);
  };
  const list = hasSeveralChoices(competition) ? "getCandidateList2" : "getCandidateList";
  loadView(VIEW, () => competition.visit.ask(list, { competitionId }, { done }));
}

/** Asks the bank for the current list of candidates again after a vote, and opens it. Going back then leads to the home screen. */
export function reopenCandidateList(): void {
  restartHistoryAtHome();
  openCandidateList(getCurrentCompetition().competitionId);
}

function openFilledList(competition: CurrentCompetition): void {
  const { candidates, competitionId } = competition;
  const isPageant = hasSeveralChoices(competition) && competitionId === SPECIAL.pageant;
  competition.isSearchable = isPageant || candidates.length >= SEARCHABLE_FROM;
  const page = competition.isSearchable ? SEARCHABLE_PAGE : PAGE;
  // Native finds the pictures by their ids, so only one list may have them
  for (const list of [PAGE, SEARCHABLE_PAGE]) clearElement(`#${list}_list`);
  const noCandidates = safe`<li class="card empty">${say("Chưa có ứng viên nào.", "There are no candidates yet.")}</li>`;
  const cards = candidates.map((candidate, i) => makeCandidateHtml(competition, candidate, i));
  writeValue(`#${page}_list`, candidates.length > 0 ? safe`${cards}` : noCandidates);
  const buttons = findIn(`${page}_list`, "button");
  bindClick(buttons, (button) => openTappedCandidate(competition, buttons.indexOf(button)));
  if (competition.isSearchable) labelSearchField(competition);
  changePage(page);
  loadPicturesInView(page);
}

function labelSearchField(competition: CurrentCompetition): void {
  const isTeams = hasTeams(competition);
  setTitle(SEARCHABLE_PAGE, isTeams ? say("Danh sách đội bóng", "Teams") : say("Danh sách bình chọn", "Candidates"));
  const hint = isTeams
    ? say("Nhập tên đội bóng", "Name of a team")
    : say("Tìm kiếm thí sinh(tên/số báo danh)", "Name or number of a candidate");
  for (const field of findIn(SEARCHABLE_PAGE, "input")) {
    field.setAttribute("placeholder", hint);
    field.setAttribute("aria-label", hint);
  }
}

/** Returns the markup for a candidate in the list. A tap anywhere on it opens the candidate. */
function makeCandidateHtml(competition: CurrentCompetition, candidate: Candidate, index: number): SafeHtml {
  const { candidateName, candidateCode, candidateImage } = candidate;
  const { isSearchable } = competition;
  const number = candidateNumber(candidate);
  const facts = attributesFor(isSearchable ? "searchableList" : "list", candidate)
    .filter(
      ({ attributeName }) =>
        isSearchable || !hasSeveralChoices(competition) || (attributeName && !BIRTHDAY.includes(attributeName)),
    )
    .map(({ attributeName, attributeValue }) => labelledRow(attributeName, safe`<b>${toSafeHtml(attributeValue ?? "")}</b>`));
  const isSearchedScores = isSearchable && hasScores(competition);
  const count = !isSearchedScores && labelledRow(...listedVoteCountFact(competition, candidate));
  const lines = isSearchable || hasSeveralChoices(competition) ? [...facts, count] : [count, ...facts];
  const label = isSearchedScores && hasSeveralChoices(competition) ? say("Dự đoán", "Predict") : say("Bình chọn", "Vote");
  return safe`<li class="card candidate" data-search="${candidateName} ${candidateCode} ${number}">${makePictureHtml(`imgCandidate_${index}`, candidateImage)}
    <div><h2 class="row"><span>${candidateName}</span>${isSearchable && number && safe`<span>${number}</span>`}</h2>${lines}
    <button type="button" class="btn quiet opens" aria-label="${label} ${candidateName}">${label}</button></div></li>`;
}

/** The bank's names for the birthday. A list without a search field hides it if there are several choices for each candidate. */
const BIRTHDAY = ["Ngày sinh", "Date of birth"];

const labelledRow = (label: string | undefined, value: SafeHtml): SafeHtml =>
  safe`<p class="row"><span>${bankTextToHtml(label)}</span>${value}</p>`;

function openTappedCandidate(competition: CurrentCompetition, index: number): void {
  const { candidateId } = competition.candidates[index] ?? {};
  if (!candidateId) return;
  if (hasSeveralChoices(competition) && hasScores(competition)) openVotePage(competition.competitionId, candidateId, index);
  else openCandidatePage(index, candidateId);
}

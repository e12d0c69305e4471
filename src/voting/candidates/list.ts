import type { Answer } from "../../backend/functions.ts";
import { bankTextToHtml, type Safe, safe, toSafeHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { findIn } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { beginAtHome } from "../../screen/pages/history.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import {
  type CurrentCompetition,
  getCurrentCompetition,
  hasScorePredictions,
  hasSeveralVotes,
  hasTeams,
  SPECIAL,
  VIEW,
} from "../currentCompetition.ts";
import type { Candidate, Id } from "../functions.ts";
import { loadPictures, picture } from "../pictures.ts";
import { openVotePage } from "../votes/votePage.ts";
import { attributesFor } from "./attributes.ts";
import { listedVoteCount } from "./count.ts";
import { openCandidatePage } from "./detail.ts";
import { candidateNumber } from "./number.ts";

const PAGE = "candidateEventPage";
const SEARCHABLE_PAGE = "candidateEvent2Page";
/** Lists with at least this many candidates have a search field. */
const SEARCHABLE_FROM = 30;

/** Opens the list of candidates in a competition, or in a topic of one. */
export function openCandidateList(competitionId: Id): void {
  const competition = getCurrentCompetition();
  const done = ({ listCandidate, fromCache }: Answer<"getCandidateList2">) => {
    competition.competitionId = String(competitionId);
    competition.candidates = toArrayObject(listCandidate);
    competition.isCached = hasSeveralVotes(competition) && String(fromCache) === "true";
    openFilledList(competition);
  };
  const list = hasSeveralVotes(competition) ? "getCandidateList2" : "getCandidateList";
  loadPage(VIEW, () => competition.visit.ask(list, { competitionId }, { done }));
}

/** Opens the list of candidates again after a vote, with the new counts. Back then leads home. */
export function reopenCandidateList(): void {
  beginAtHome();
  openCandidateList(getCurrentCompetition().competitionId);
}

function openFilledList(competition: CurrentCompetition): void {
  const { candidates, competitionId } = competition;
  const isPageant = hasSeveralVotes(competition) && competitionId === SPECIAL.pageant;
  competition.isSearchable = isPageant || candidates.length >= SEARCHABLE_FROM;
  const page = competition.isSearchable ? SEARCHABLE_PAGE : PAGE;
  // Native finds the pictures by their ids, so only one list may have them
  for (const list of [PAGE, SEARCHABLE_PAGE]) clearElement(`#${list}_list`);
  const noCandidates = safe`<li class="card empty">${say("Chưa có ứng viên nào.", "There are no candidates yet.")}</li>`;
  const entries = candidates.map((candidate, i) => candidateCard(competition, candidate, i));
  setValueElement(`#${page}_list`, candidates.length > 0 ? safe`${entries}` : noCandidates);
  const buttons = findIn(`${page}_list`, "button");
  bindClick(buttons, (button) => openTappedCandidate(competition, buttons.indexOf(button)));
  if (competition.isSearchable) labelSearchField(competition);
  changePage(page);
  loadPictures(page);
}

function labelSearchField(competition: CurrentCompetition): void {
  const isTeams = hasTeams(competition);
  setTitle(SEARCHABLE_PAGE, isTeams ? say("Danh sách đội bóng", "Teams") : say("Danh sách bình chọn", "Candidates"));
  const wanted = isTeams
    ? say("Nhập tên đội bóng", "Name of a team")
    : say("Tìm kiếm thí sinh(tên/số báo danh)", "Name or number of a candidate");
  for (const field of findIn(SEARCHABLE_PAGE, "input")) {
    field.setAttribute("placeholder", wanted);
    field.setAttribute("aria-label", wanted);
  }
}

/** Returns the card of a candidate in the list. A tap anywhere on it opens the candidate. */
function candidateCard(competition: CurrentCompetition, candidate: Candidate, index: number): Safe {
  const { candidateName, candidateCode, candidateImage } = candidate;
  const { isSearchable } = competition;
  const number = candidateNumber(candidate);
  const facts = attributesFor(isSearchable ? "searchableList" : "list", candidate)
    .filter(
      ({ attributeName }) =>
        isSearchable || !hasSeveralVotes(competition) || (attributeName && !BIRTHDAY.includes(attributeName)),
    )
    .map(({ attributeName, attributeValue }) => labelledRow(attributeName, safe`<b>${toSafeHtml(attributeValue ?? "")}</b>`));
  const isSearchedScores = isSearchable && hasScorePredictions(competition);
  const count = !isSearchedScores && labelledRow(...listedVoteCount(competition, candidate));
  const lines = isSearchable || hasSeveralVotes(competition) ? [...facts, count] : [count, ...facts];
  const label = isSearchedScores && hasSeveralVotes(competition) ? say("Dự đoán", "Predict") : say("Bình chọn", "Vote");
  return safe`<li class="card candidate" data-search="${candidateName} ${candidateCode} ${number}">${picture(`imgCandidate_${index}`, candidateImage)}
    <div><h2 class="row"><span>${candidateName}</span>${isSearchable && number && safe`<span>${number}</span>`}</h2>${lines}
    <button type="button" class="btn quiet opens" aria-label="${label} ${candidateName}">${label}</button></div></li>`;
}

/** The bank's names for the birthday. A list without a search field hides it if each candidate has several things to vote for. */
const BIRTHDAY = ["Ngày sinh", "Date of birth"];

const labelledRow = (label: string | undefined, value: Safe): Safe =>
  safe`<p class="row"><span>${bankTextToHtml(label)}</span>${value}</p>`;

function openTappedCandidate(competition: CurrentCompetition, index: number): void {
  const { candidateId } = competition.candidates[index] ?? {};
  if (!candidateId) return;
  if (hasSeveralVotes(competition) && hasScorePredictions(competition))
    openVotePage(competition.competitionId, candidateId, index);
  else openCandidatePage(index, candidateId);
}

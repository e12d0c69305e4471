import type { Answer } from "../../backend/functions.ts";
import { formatted, type Safe, safe, worded } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { findIn } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { beginAtHome } from "../../screen/pages/history.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import { type Contest, contestOnScreen, hasSeveralVotes, isOfTeams, isScores, SPECIAL, VIEW } from "../contest.ts";
import type { Candidate, Id } from "../functions.ts";
import { loadPictures, picture } from "../pictures.ts";
import { getSubCompetitionList2 } from "../votes/votePage.ts";
import { attributesIn } from "./attributes.ts";
import { listedCountOf } from "./count.ts";
import { getDetailCandidate } from "./detail.ts";
import { numberOf } from "./number.ts";

const PAGE = "candidateEventPage";
const SEARCHABLE_PAGE = "candidateEvent2Page";
/** From this number on a list is searched rather than read. */
const MANY = 30;

/** Shows whom the customer can vote for in a competition, or in a topic of one. */
export function getListCandidate(competitionId: Id): void {
  const contest = contestOnScreen();
  const done = ({ listCandidate, fromCache }: Answer<"getCandidateList2">) => {
    contest.competitionId = String(competitionId);
    contest.candidates = toArrayObject(listCandidate);
    contest.isCached = hasSeveralVotes(contest) && String(fromCache) === "true";
    showCandidates(contest);
  };
  const list = hasSeveralVotes(contest) ? "getCandidateList2" : "getCandidateList";
  loadPage(VIEW, () => contest.visit.ask(list, { competitionId }, { done }));
}

/** From the receipt of a vote to the counts as they are now. */
export function seeCandidatesAgain(): void {
  beginAtHome();
  getListCandidate(contestOnScreen().competitionId);
}

function showCandidates(contest: Contest): void {
  const { candidates, competitionId } = contest;
  const isPageant = hasSeveralVotes(contest) && competitionId === SPECIAL.pageant;
  contest.isSearchable = isPageant || candidates.length >= MANY;
  const page = contest.isSearchable ? SEARCHABLE_PAGE : PAGE;
  // Native knows the pictures by their ids: only one list may have them
  for (const list of [PAGE, SEARCHABLE_PAGE]) clearElement(`#${list}_list`);
  const nobody = safe`<li class="card empty">${say("Chưa có ứng viên nào.", "There are no candidates yet.")}</li>`;
  const entries = candidates.map((candidate, i) => entry(contest, candidate, i));
  setValueElement(`#${page}_list`, candidates.length > 0 ? safe`${entries}` : nobody);
  const buttons = findIn(`${page}_list`, "button");
  bindClick(buttons, (button) => openCandidate(contest, buttons.indexOf(button)));
  if (contest.isSearchable) nameSearch(contest);
  changePage(page);
  loadPictures(page);
}

function nameSearch(contest: Contest): void {
  const isTeams = isOfTeams(contest);
  setTitle(SEARCHABLE_PAGE, isTeams ? say("Danh sách đội bóng", "Teams") : say("Danh sách bình chọn", "Candidates"));
  const wanted = isTeams
    ? say("Nhập tên đội bóng", "Name of a team")
    : say("Tìm kiếm thí sinh(tên/số báo danh)", "Name or number of a candidate");
  for (const field of findIn(SEARCHABLE_PAGE, "input")) {
    field.setAttribute("placeholder", wanted);
    field.setAttribute("aria-label", wanted);
  }
}

/** A tap anywhere on it opens the candidate. */
function entry(contest: Contest, candidate: Candidate, index: number): Safe {
  const { candidateName, candidateCode, candidateImage } = candidate;
  const { isSearchable } = contest;
  const number = numberOf(candidate);
  const facts = attributesIn(isSearchable ? "searchableList" : "list", candidate)
    .filter(
      ({ attributeName }) => isSearchable || !hasSeveralVotes(contest) || (attributeName && !BIRTHDAY.includes(attributeName)),
    )
    .map(({ attributeName, attributeValue }) => line(attributeName, safe`<b>${formatted(attributeValue ?? "")}</b>`));
  const isSearchedScores = isSearchable && isScores(contest);
  const count = !isSearchedScores && line(...listedCountOf(contest, candidate));
  const lines = isSearchable || hasSeveralVotes(contest) ? [...facts, count] : [count, ...facts];
  const label = isSearchedScores && hasSeveralVotes(contest) ? say("Dự đoán", "Predict") : say("Bình chọn", "Vote");
  return safe`<li class="card candidate" data-search="${candidateName} ${candidateCode} ${number}">${picture(`imgCandidate_${index}`, candidateImage)}
    <div><h2 class="row"><span>${candidateName}</span>${isSearchable && number && safe`<span>${number}</span>`}</h2>${lines}
    <button type="button" class="btn quiet opens" aria-label="${label} ${candidateName}">${label}</button></div></li>`;
}

/** As the bank names it. It stays out of the lists in which a candidate has several votes. */
const BIRTHDAY = ["Ngày sinh", "Date of birth"];

const line = (label: string | undefined, value: Safe): Safe => safe`<p class="row"><span>${worded(label)}</span>${value}</p>`;

function openCandidate(contest: Contest, index: number): void {
  const { candidateId } = contest.candidates[index] ?? {};
  if (!candidateId) return;
  if (hasSeveralVotes(contest) && isScores(contest)) getSubCompetitionList2(contest.competitionId, candidateId, index);
  else getDetailCandidate(index, candidateId);
}

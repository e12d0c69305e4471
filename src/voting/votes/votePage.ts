import { bankTextToHtml, safe, text } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { findIn, showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindLinks } from "../../screen/taps/links.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { attributesFor } from "../candidates/attributes.ts";
import { voteCountFact } from "../candidates/count.ts";
import { numberLine } from "../candidates/number.ts";
import { type CurrentCompetition, findCandidate, getCurrentCompetition, hasScores, VIEW } from "../currentCompetition.ts";
import type { Candidate, Choice, Id, Prediction } from "../functions.ts";
import { sendGroupVote, sendPickedPredictions } from "./ballots.ts";
import { bindChoiceFields } from "./choiceFields.ts";
import { groupChoices, makeGroupHtml } from "./groups.ts";
import { openScorePage } from "./scores.ts";

const PAGE = "voteDetailPage";

/** Opens the page to vote or predict for a candidate of the current list, after a sign-in if needed. `_index` isn't used. */
export const openVotePage = signedIn(loadVotePage);

function loadVotePage(competitionId: Id, candidateId: Id, _index?: Id): void {
  const competition = getCurrentCompetition();
  const candidate = findCandidate(competition, candidateId);
  if (!candidate) return;
  const { visit } = competition;
  const askPredictions = (choices: Choice[]) =>
    visit.ask(
      "getVotedTogetherNumber2",
      { candidateId: Number(candidateId), competitionId: competition.competitionId },
      {
        done({ listCompetition }) {
          const show = hasScores(competition) ? openScorePage : openGroups;
          show(competition, candidate, choices, toArray(listCompetition));
        },
      },
    );
  loadView(VIEW, () =>
    visit.ask(
      "getSubCompetitionList2",
      { competitionId, candidateId },
      { done: ({ listCompetition }) => askPredictions(toArray(listCompetition)) },
    ),
  );
}

function openGroups(competition: CurrentCompetition, candidate: Candidate, choices: Choice[], predictions: Prediction[]): void {
  const facts = attributesFor("list", candidate).map(
    ({ attributeName, attributeValue }): Fact => [text(bankTextToHtml(attributeName)), bankTextToHtml(attributeValue)],
  );
  writeValue(`#${PAGE}_name`, candidate.candidateName);
  writeValue(`#${PAGE}_code`, numberLine(candidate));
  writeValue(`#${PAGE}_shortInfo`, factRows(facts));

  const indexOf = (choice: Choice) => choices.indexOf(choice);
  const [label, figure] = voteCountFact(competition, candidate);
  const count = safe`<p class="row"><span>${bankTextToHtml(label)}</span>${figure}</p>`;
  const groups = groupChoices(choices);
  writeValue(`#${PAGE}_content`, safe`${groups.map((group) => makeGroupHtml(group, count, predictions, indexOf))}`);
  bindGuideLinks();
  for (const group of groups) bindClick(`#vote_btn${group.id}`, () => sendGroupVote(competition, candidate, group));

  const predictionGroups = groups.filter(({ isSingleVote }) => !isSingleVote);
  const choiceFields = predictionGroups.flatMap((group) => bindChoiceFields(group.choices, indexOf));
  showIf(findIn(PAGE, ".fix-bottom"), predictionGroups.length > 0);
  bindClick(`#${PAGE}_predict`, () => sendPickedPredictions(competition, candidate, choiceFields));
  changePage(PAGE);
}

/** Binds the links that show or hide a part of a guide. */
function bindGuideLinks(): void {
  bindLinks(PAGE);
  const show = (link: HTMLElement, isOpen: boolean) => {
    const more = link.closest("p")?.previousElementSibling;
    if (more instanceof HTMLElement && more.matches(".expand-content")) more.hidden = !isOpen;
    link.dataset.open = String(isOpen);
    link.textContent = isOpen ? say("Rút gọn", "Show less") : say("Xem thêm", "Show more");
  };
  const links = findIn(PAGE, "a.expand-btn");
  for (const link of links) show(link, link.dataset.open === "true");
  bindClick(links, (link) => show(link, link.dataset.open !== "true"));
}

import { bankTextToHtml, safe, text, toSafeHtml } from "../../core/markup.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { bindSocialLinks } from "../competitions/social.ts";
import {
  type CurrentCompetition,
  findCandidate,
  getCurrentCompetition,
  hasPrediction,
  hasSeveralChoices,
  hasTeams,
  VIEW,
} from "../currentCompetition.ts";
import type { Candidate, Id } from "../functions.ts";
import { voteForCandidate } from "../votes/vote.ts";
import { attributesFor, isFullWidth } from "./attributes.ts";
import { voteCountFact } from "./count.ts";
import { showFirstSlide, showSlides } from "./media.ts";
import { numberLine } from "./number.ts";

const PAGE = "candidateDetailPage";

/** Opens the page of a candidate from the current list, after a sign-in if needed. `_index` isn't used, but callers outside pass it. */
export const openCandidatePage = signedIn(loadCandidatePage);

function loadCandidatePage(_index: Id, candidateId: Id): void {
  const competition = getCurrentCompetition();
  const candidate = findCandidate(competition, candidateId);
  if (!candidate) return;
  loadView(VIEW, (loaded) => {
    // The page is still filled with this candidate
    if (competition.openedCandidate === candidate && loaded === "loaded") {
      showFirstSlide();
      return openPage();
    }
    const { visit, competitionId } = competition;
    visit.ask(
      "getVotedTogetherNumber",
      { candidateId: Number(candidateId), competitionId },
      {
        done({ votedTogetherNumber }) {
          fillPage(competition, candidate, Number(votedTogetherNumber) || 0);
          openPage();
        },
      },
    );
  });
}

function openPage(): void {
  clearElement(`#${PAGE}_voteTogetherNumber`);
  changePage(PAGE);
}

/** Fills the page of a candidate. `predicted` is the customer's earlier prediction of how many people will vote as they do. */
function fillPage(competition: CurrentCompetition, candidate: Candidate, predicted: number): void {
  competition.openedCandidate = candidate;
  const count = voteCountFact(competition, candidate);
  const facts = attributesFor("candidatePage", candidate).map(
    (attribute): Fact => [
      // Attributes without a name are shown, too
      text(bankTextToHtml(attribute.attributeName)),
      toSafeHtml(attribute.attributeValue ?? "", { extraClasses: ["fb-link"] }),
      isFullWidth(attribute) ? "full" : undefined,
    ],
  );
  const earlier: Fact = [say("Số lượng đã dự đoán của bạn", "Your earlier prediction"), formatAmount(predicted)];
  const severalChoices = hasSeveralChoices(competition);
  const predicts = hasPrediction(competition);

  const title = hasTeams(competition) ? say("Thông tin đội bóng", "Team") : say("Thông tin ứng viên", "Candidate");
  setTitle(PAGE, title);
  writeValue(`#${PAGE}_name`, candidate.candidateName);
  writeValue(`#${PAGE}_candidateDesc`, numberLine(candidate));
  const shownFacts = [...facts, ...(severalChoices ? [] : [count]), ...(predicts && predicted > 0 ? [earlier] : [])];
  writeValue(`#${PAGE}_detail`, factRows(shownFacts));
  writeValue(`#${PAGE}_multiVoteBox_content`, safe`<span>${count[0]}</span>${count[1]}`);
  showIf(`${PAGE}_multiVoteBox`, severalChoices && count[0] !== "");
  showIf(`${PAGE}_voteBox`, predicts);
  bindSocialLinks(PAGE);
  showSlides(PAGE, candidate);
  bindClick(`#${PAGE}_submit`, () => voteForCandidate(competition, candidate));
}

import { bankTextToHtml, safe, text, toSafeHtml } from "../../core/markup.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { showIf } from "../../screen/elements.ts";
import { type Fact, factRows } from "../../screen/facts.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { bindSocialButtons } from "../competitions/social.ts";
import {
  type CurrentCompetition,
  findCandidate,
  getCurrentCompetition,
  hasPrediction,
  hasSeveralVotes,
  hasTeams,
  VIEW,
} from "../currentCompetition.ts";
import type { Candidate, Id } from "../functions.ts";
import { voteForCandidate } from "../votes/vote.ts";
import { attributesFor, isFullWidth } from "./attributes.ts";
import { voteCount } from "./count.ts";
import { showFirstSlide, showMedia } from "./media.ts";
import { numberLine } from "./number.ts";

const PAGE = "candidateDetailPage";

/** Opens the page of a candidate from the current list. `_index` isn't used, but callers outside pass it. */
export const openCandidatePage = signedIn(loadCandidatePage);

function loadCandidatePage(_index: Id, candidateId: Id): void {
  const competition = getCurrentCompetition();
  const candidate = findCandidate(competition, candidateId);
  if (!candidate) return;
  loadPage(VIEW, (loaded) => {
    // The page still holds this candidate
    if (competition.opened === candidate && loaded === "loaded") {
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

/** Fills the page of a candidate. `predicted` is how many people will vote the same way, as the customer has said before. */
function fillPage(competition: CurrentCompetition, candidate: Candidate, predicted: number): void {
  competition.opened = candidate;
  const count = voteCount(competition, candidate);
  const facts = attributesFor("candidatePage", candidate).map(
    (attribute): Fact => [
      // Attributes without a name are shown, too
      text(bankTextToHtml(attribute.attributeName)),
      toSafeHtml(attribute.attributeValue ?? "", { classes: ["fb-link"] }),
      isFullWidth(attribute) ? "full" : undefined,
    ],
  );
  const earlier: Fact = [say("Số lượng đã dự đoán của bạn", "Your earlier prediction"), formatAmount(predicted)];
  const severalVotes = hasSeveralVotes(competition);
  const predicts = hasPrediction(competition);

  const title = hasTeams(competition) ? say("Thông tin đội bóng", "Team") : say("Thông tin ứng viên", "Candidate");
  setTitle(PAGE, title);
  setValueElement(`#${PAGE}_name`, candidate.candidateName);
  setValueElement(`#${PAGE}_candidateDesc`, numberLine(candidate));
  const rows = [...facts, ...(severalVotes ? [] : [count]), ...(predicts && predicted > 0 ? [earlier] : [])];
  setValueElement(`#${PAGE}_detail`, factRows(rows));
  setValueElement(`#${PAGE}_multiVoteBox_content`, safe`<span>${count[0]}</span>${count[1]}`);
  showIf(`${PAGE}_multiVoteBox`, severalVotes && count[0] !== "");
  showIf(`${PAGE}_voteBox`, predicts);
  bindSocialButtons(PAGE);
  showMedia(PAGE, candidate);
  bindClick(`#${PAGE}_submit`, () => voteForCandidate(competition, candidate));
}

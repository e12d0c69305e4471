import { formatted, safe, text, worded } from "../../core/markup.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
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
import { type Contest, candidateOf, contestOnScreen, hasPrediction, hasSeveralVotes, isOfTeams, VIEW } from "../contest.ts";
import type { Candidate, Id } from "../functions.ts";
import { vote } from "../votes/vote.ts";
import { attributesIn, isLong } from "./attributes.ts";
import { countOf } from "./count.ts";
import { beginWithFirst, showMedia } from "./media.ts";
import { codeOf } from "./number.ts";

const PAGE = "candidateDetailPage";

/** Opens the page of a candidate. Their place in the list is for callers from outside. */
export const getDetailCandidate = signedIn(openCandidate);

function openCandidate(_index: Id, candidateId: Id): void {
  const contest = contestOnScreen();
  const candidate = candidateOf(contest, candidateId);
  if (!candidate) return;
  loadPage(VIEW, (loaded) => {
    // As it was when the customer left it
    if (contest.opened === candidate && loaded === "loaded") {
      beginWithFirst();
      return openPage();
    }
    const { visit, competitionId } = contest;
    visit.ask(
      "getVotedTogetherNumber",
      { candidateId: Number(candidateId), competitionId },
      {
        done({ votedTogetherNumber }) {
          fillPage(contest, candidate, Number(votedTogetherNumber) || 0);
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

/** `predicted` is how many people the customer has said will vote like them. */
function fillPage(contest: Contest, candidate: Candidate, predicted: number): void {
  contest.opened = candidate;
  const count = countOf(contest, candidate);
  const facts = attributesIn("candidatePage", candidate).map(
    (attribute): Fact => [
      // One without a name stands there all the same
      text(worded(attribute.attributeName)),
      formatted(attribute.attributeValue ?? "", { classes: ["fb-link"] }),
      isLong(attribute) ? "full" : undefined,
    ],
  );
  const earlier: Fact = [say("Số lượng đã dự đoán của bạn", "Your earlier prediction"), plainMoney(predicted)];
  const severalVotes = hasSeveralVotes(contest);
  const predicts = hasPrediction(contest);

  const title = isOfTeams(contest) ? say("Thông tin đội bóng", "Team") : say("Thông tin ứng viên", "Candidate");
  setTitle(PAGE, title);
  setValueElement(`#${PAGE}_name`, candidate.candidateName);
  setValueElement(`#${PAGE}_candidateDesc`, codeOf(candidate));
  const rows = [...facts, ...(severalVotes ? [] : [count]), ...(predicts && predicted > 0 ? [earlier] : [])];
  setValueElement(`#${PAGE}_detail`, factRows(rows));
  setValueElement(`#${PAGE}_multiVoteBox_content`, safe`<span>${count[0]}</span>${count[1]}`);
  showIf(`${PAGE}_multiVoteBox`, severalVotes && count[0] !== "");
  showIf(`${PAGE}_voteBox`, predicts);
  bindSocialButtons(PAGE);
  showMedia(PAGE, candidate);
  bindClick(`#${PAGE}_submit`, () => vote(contest, candidate));
}

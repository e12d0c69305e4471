import { formatted, safe, text } from "../../core/markup.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import { find } from "../../screen/elements.ts";
import { clearElement, setValueElement } from "../../screen/fields/fields.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { changePageMobile } from "../../screen/pages/navigation.ts";
import { renderRows } from "../../screen/rows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { signedIn } from "../../session/prompt.ts";
import { say } from "../../texts/texts.ts";
import { bindSocialButtons } from "../competitions/social.ts";
import { type Contest, candidateOf, contestOnScreen, hasPrediction, hasSeveralVotes, VIEW } from "../contest.ts";
import type { Candidate, Id } from "../functions.ts";
import { vote } from "../votes/vote.ts";
import { attributesIn, isLong } from "./attributes.ts";
import { countLabel, countOf } from "./count.ts";
import { beginWithFirst, showMedia } from "./media.ts";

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
  changePageMobile(PAGE);
}

/** `predicted` is how many people the customer has said will vote like them. */
function fillPage(contest: Contest, candidate: Candidate, predicted: number): void {
  contest.opened = candidate;
  const { candidateName, candidateDesc } = candidate;
  const count = { label: countLabel(contest, candidate), value: countOf(contest, candidate) };
  const facts = attributesIn("candidatePage", candidate).map((attribute) => ({
    // One without a name stands there all the same
    label: text(attribute.attributeName),
    value: formatted(attribute.attributeValue ?? "", { classes: ["fb-link"] }),
    style: isLong(attribute) ? "full" : "",
  }));
  const earlier = { label: say("Số lượng đã dự đoán của Quý khách", "Your earlier prediction"), value: plainMoney(predicted) };
  const severalVotes = hasSeveralVotes(contest);
  const predicts = hasPrediction(contest);

  setValueElement(`#${PAGE}_name`, candidateName);
  setValueElement(`#${PAGE}_candidateDesc`, candidateDesc);
  const rows = [...facts, ...(severalVotes ? [] : [count]), ...(predicts && predicted > 0 ? [earlier] : [])];
  setValueElement(`#${PAGE}_detail`, renderRows(rows, "facts"));
  setValueElement(`#${PAGE}_multiVoteBox_content`, safe`<span>${count.label}</span>${count.value}`);
  for (const box of find(`${PAGE}_multiVoteBox`)) box.hidden = !severalVotes;
  for (const box of find(`${PAGE}_voteBox`)) box.hidden = !predicts;
  bindSocialButtons(PAGE);
  showMedia(PAGE, candidate);
  bindClick(`#${PAGE}_submit`, () => vote(contest, candidate));
}

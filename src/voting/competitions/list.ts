import { showAdapterFailure } from "../../backend/adapter.ts";
import { failureText, showRefusal } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { type SafeHtml, safe, setHtml, toSafeHtml } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { find, findIn } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import { openCandidateList } from "../candidates/list.ts";
import { type CurrentCompetition, SPECIAL, setCurrentCompetition, startVotingVisit, VIEW } from "../currentCompetition.ts";
import type { Competition } from "../functions.ts";
import { loadPicturesInView, makePictureHtml } from "../pictures.ts";
import { openMatchPage } from "../votes/match.ts";
import { makeTileHtml, showCompetitionNotFound } from "./competitionTile.ts";
import { bindSocialLinks, makeSocialButtonHtml } from "./social.ts";
import { openTopics } from "./topics.ts";

const PAGE = "voteEventPage";

/** Starts a visit to the voting service and loads its empty pages without opening any. `done` can then open one. */
export function loadVoting(done?: () => void): void {
  setCurrentCompetition(startVotingVisit());
  loadView(VIEW, () => done?.());
}

/** Opens the list of competitions. If there is only one and it has topics, opens that competition instead of the list. */
export function openCompetitions(): void {
  const current = startVotingVisit();
  loadView(VIEW, () =>
    current.visit.ask(
      "getCompetitionList",
      {},
      {
        done: ({ listCompetition }) => openCompetitionList(setCurrentCompetition(current), toArray(listCompetition)),
        dialog: DIALOG_MODE.HIDDEN,
        failed(answer, problem) {
          if (!answer) return showAdapterFailure(problem);
          showMessage(toSafeHtml(failureText(answer)));
          showRefusal(answer);
        },
      },
    ),
  );
}

function openCompetitionList(current: CurrentCompetition, competitions: Competition[]): void {
  const [only, ...others] = competitions;
  if (!only) {
    return showMessage(say("Không có sự kiện nào diễn ra trong thời gian này!", "There are no competitions at the moment."));
  }
  if (others.length === 0 && only.loadChild === "COM") return openCompetition(current, only);
  current.isListFilled = true;
  const tiles = competitions.map((competition, i) => makeTileHtml(competition, `imgCompetition_${i}`));
  fillPage(others.length > 0 ? safe`<div class="ls-sukien">${tiles}</div>` : makePosterHtml(only));
  const buttons = findIn(PAGE, ".event");
  bindClick(buttons, (button) => openTapped(current, competitions[buttons.indexOf(button)] ?? {}));
}

/** Returns the markup for a single competition, whose picture fills the page. Most have no vote button. */
function makePosterHtml({ competitionId, competitionImage, competitionName, competitionDesc }: Competition): SafeHtml {
  const voteButton =
    String(competitionId) === SPECIAL.poster &&
    safe`<button type="button" class="btn event">${say("Bình chọn", "Vote")}</button>`;
  return safe`<div class="poster">${makePictureHtml("imgCompetition_0", competitionImage, competitionName)}${makeSocialButtonHtml(competitionDesc)}${voteButton}</div>`;
}

const showMessage = (message?: string | SafeHtml) => fillPage(safe`<div class="card empty"><div>${message}</div></div>`);

function fillPage(content: SafeHtml): void {
  for (const place of find(`${PAGE}_content`)) setHtml(place, content);
  bindSocialLinks(PAGE);
  changePage(PAGE);
  loadPicturesInView(PAGE);
}

function openTapped(current: CurrentCompetition, competition: Competition): void {
  if (String(competition.competitionId) !== SPECIAL.unavailable) openCompetition(current, competition);
  else popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));
}

function openCompetition(current: CurrentCompetition, { competitionId, loadChild, showVoteList }: Competition): void {
  const id = String(competitionId ?? "");
  if (!id) return showCompetitionNotFound();
  current.voteMode = String(showVoteList ?? "");
  if (loadChild !== "COM") openCandidateList(id);
  else if (id === SPECIAL.match) openMatchPage(id);
  else openTopics(id);
}

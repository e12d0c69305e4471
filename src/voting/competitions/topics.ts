import { safe, setHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { find, findIn } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getListCandidate } from "../candidates/list.ts";
import { contestOnScreen, VIEW } from "../contest.ts";
import type { Competition, Id } from "../functions.ts";
import { loadPictures } from "../pictures.ts";
import { sayNoEvent, tile } from "./eventTile.ts";
import { bindSocialButtons, socialButton } from "./social.ts";

const PAGE = "voteTopicPage";

/** Shows the topics of a competition. */
export function getSubCompetitionList(competitionId: Id): void {
  const { visit } = contestOnScreen();
  loadPage(VIEW, () =>
    visit.ask(
      "getSubCompetitionList",
      { competitionId },
      { done: ({ listCompetition }) => showTopics(toArrayObject(listCompetition)) },
    ),
  );
}

/** The first topic is the main one. */
function showTopics(topics: Competition[]): void {
  const [main, ...others] = topics.map((topic, i) => tile(topic, `imgSubCompetition_${i}`));
  if (!main) return sayNoEvent();
  // Three others stand there as one and a pair
  const shape = topics.length === 4 && "one-and-two";
  for (const content of find(`${PAGE}_content`)) {
    setHtml(
      content,
      safe`<div class="main-topic">${main}${socialButton(topics[0]?.competitionDesc)}</div><div class="ls-sukien ${shape}">${others}</div>`,
    );
  }
  const tiles = findIn(PAGE, ".event");
  bindClick(tiles, (tapped) => {
    const id = topics[tiles.indexOf(tapped)]?.competitionId;
    if (id) getListCandidate(id);
    else sayNoEvent();
  });
  bindSocialButtons(PAGE);
  changePage(PAGE);
  loadPictures(PAGE);
}

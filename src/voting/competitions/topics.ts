import { safe, setHtml } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import { find, findIn } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { openCandidateList } from "../candidates/list.ts";
import { getCurrentCompetition, VIEW } from "../currentCompetition.ts";
import type { Competition, Id } from "../functions.ts";
import { loadPicturesInView } from "../pictures.ts";
import { makeTileHtml, showCompetitionNotFound } from "./competitionTile.ts";
import { bindSocialLinks, makeSocialButtonHtml } from "./social.ts";

const PAGE = "voteTopicPage";

/** Opens the list of a competition's topics, each of which has its own candidates. Set `voteMode` of the current competition first. */
export function openTopics(competitionId: Id): void {
  const { visit } = getCurrentCompetition();
  loadView(VIEW, () =>
    visit.ask("getSubCompetitionList", { competitionId }, { done: ({ listCompetition }) => openList(toArray(listCompetition)) }),
  );
}

/** Fills the list of topics and opens it. The first topic is the main one. */
function openList(topics: Competition[]): void {
  const [main, ...others] = topics.map((topic, i) => makeTileHtml(topic, `imgSubCompetition_${i}`));
  if (!main) return showCompetitionNotFound();
  // Three topics below the main one are laid out as one and a pair
  const shape = topics.length === 4 && "one-and-two";
  for (const content of find(`${PAGE}_content`)) {
    setHtml(
      content,
      safe`<div class="main-topic">${main}${makeSocialButtonHtml(topics[0]?.competitionDesc)}</div><div class="ls-sukien ${shape}">${others}</div>`,
    );
  }
  const tiles = findIn(PAGE, ".event");
  bindClick(tiles, (tapped) => {
    const id = topics[tiles.indexOf(tapped)]?.competitionId;
    if (id) openCandidateList(id);
    else showCompetitionNotFound();
  });
  bindSocialLinks(PAGE);
  changePage(PAGE);
  loadPicturesInView(PAGE);
}

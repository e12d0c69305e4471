import { safe, setHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import { find, findIn } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { openCandidateList } from "../candidates/list.ts";
import { getCurrentCompetition, VIEW } from "../currentCompetition.ts";
import type { Competition, Id } from "../functions.ts";
import { loadPictures } from "../pictures.ts";
import { competitionTile, showEventNotFound } from "./eventTile.ts";
import { bindSocialButtons, socialButton } from "./social.ts";

const PAGE = "voteTopicPage";

/** Opens the list of a competition's topics. */
export function openTopics(competitionId: Id): void {
  const { visit } = getCurrentCompetition();
  loadPage(VIEW, () =>
    visit.ask(
      "getSubCompetitionList",
      { competitionId },
      { done: ({ listCompetition }) => openTopicList(toArrayObject(listCompetition)) },
    ),
  );
}

/** Fills the list of topics and opens it. The first topic is the main one. */
function openTopicList(topics: Competition[]): void {
  const [main, ...others] = topics.map((topic, i) => competitionTile(topic, `imgSubCompetition_${i}`));
  if (!main) return showEventNotFound();
  // Three topics below the main one are laid out as one and a pair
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
    if (id) openCandidateList(id);
    else showEventNotFound();
  });
  bindSocialButtons(PAGE);
  changePage(PAGE);
  loadPictures(PAGE);
}

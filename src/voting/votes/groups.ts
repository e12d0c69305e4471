import { bankTextToHtml, type Safe, safe, toSafeHtml } from "../../core/markup.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { say } from "../../texts/texts.ts";
import type { Choice, Id, Prediction } from "../functions.ts";

/** A group of choices on the vote page. */
export interface Group {
  id: string;
  /** The first choice, which also holds the group's name, titles and notes. */
  first: Choice;
  choices: Choice[];
  /** True if the group has a single vote, with its own button. */
  isSingleVote: boolean;
}

/** Puts choices into their groups. Groups whose ids are whole numbers come first, in ascending order. */
export function groupChoices(choices: Choice[]): Group[] {
  const groups: Record<string, Choice[]> = Object.create(null);
  for (const choice of choices) {
    const group = String(choice.groupId ?? "");
    groups[group] = [...(groups[group] ?? []), choice];
  }
  return Object.entries(groups).flatMap(([id, choices]) => {
    const [first] = choices;
    return first ? { id, first, choices, isSingleVote: isType(first, "0") } : [];
  });
}

const isType = ({ groupType }: Choice, type: string) => String(groupType) === type;

/** Returns the markup of a group. `count` shows the candidate's votes; `placeOf` returns the number in the ids of a choice's controls. */
export function drawGroup(group: Group, count: Safe, predictions: Prediction[], placeOf: (choice: Choice) => number): Safe {
  const { first, choices, isSingleVote } = group;
  const rows = isSingleVote
    ? safe`${count}${voteRow(group)}`
    : safe`<ul class="list">${columnTitles(first)}${choices.map((choice) => choiceRow(choice, placeOf(choice), predictions))}</ul>`;
  return safe`<section class="card">${first.groupName && safe`<h2>${bankTextToHtml(first.groupName)}</h2>`}${guide(first)}${rows}${
    first.groupNote && safe`<p class="hint">${bankTextToHtml(first.groupNote)}</p>`
  }</section>`;
}

const guide = ({ groupDesc2 = "" }: Choice) =>
  groupDesc2 && safe`<div class="guide">${toSafeHtml(groupDesc2, { classes: ["expand-btn", "expand-content"] })}</div>`;

const voteRow = ({ id, first }: Group) =>
  safe`<div class="row"><b>${bankTextToHtml(first.competitionDesc)}</b><button type="button" class="btn quiet" id="vote_btn${id}">${say("Bình chọn", "Vote")}</button></div>`;

function columnTitles({ groupDesc = "" }: Choice): Safe | false {
  const [choice, count] = groupDesc.split("|");
  return (
    Boolean(choice && count !== undefined) &&
    safe`<li class="row heads"><span>${bankTextToHtml(choice)}</span><b>${bankTextToHtml(count)}</b></li>`
  );
}

/** Returns a choice's row with a radio button or checkbox. A choice of an unknown type has neither and can't be picked. */
function choiceRow(choice: Choice, place: number, predictions: Prediction[]): Safe {
  const { competitionId, competitionName, groupId } = choice;
  const type = isType(choice, "1") ? "radio" : isType(choice, "2") && "checkbox";
  const box = type && safe`<input type="${type}" id="c_choice${place}" name="vote_group${groupId}">`;
  const earlier = earlierCount(predictions, competitionId);
  return safe`<li class="row pick-count"><label>${box}<span>${bankTextToHtml(competitionName)}
    <span class="hint" id="c_voteInputBefore${place}" hidden>${earlier && `${earlier} *`}</span></span></label>
    <input type="tel" id="c_voteNumber${place}" maxlength="9" autocomplete="off" placeholder="${say("Nhập số", "Number")}" aria-label="${say("Số người bình chọn giống bạn:", "People who will vote like you:")} ${competitionName}"></li>`;
}

/** Returns how many people the customer has predicted for a choice before, or an empty text if none. */
export function earlierCount(predictions: Prediction[], id: Id): string {
  const { votedTogetherNumber } = predictions.find(({ competitionId }) => String(competitionId) === String(id)) ?? {};
  return Number(votedTogetherNumber) > 0 ? formatAmount(votedTogetherNumber) : "";
}

import { bankTextToHtml, type SafeHtml, safe, toSafeHtml } from "../../core/markup.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { say } from "../../texts/texts.ts";
import type { Choice, Id, Prediction } from "../functions.ts";

/** A group of choices on the vote page. */
export interface Group {
  id: string;
  /** The first choice, which also holds the group's name, titles and notes. */
  firstChoice: Choice;
  choices: Choice[];
  /** True if the group has a vote button and no choices to pick. */
  isSingleVote: boolean;
}

/** Returns the choices in their groups: first the groups with numeric ids, in ascending order, then the others as they are in `choices`. */
export function groupChoices(choices: Choice[]): Group[] {
  const groups: Record<string, Choice[]> = Object.create(null);
  for (const choice of choices) {
    const group = String(choice.groupId ?? "");
    groups[group] = [...(groups[group] ?? []), choice];
  }
  return Object.entries(groups).flatMap(([id, choices]) => {
    const [firstChoice] = choices;
    return firstChoice ? { id, firstChoice, choices, isSingleVote: isType(firstChoice, "0") } : [];
  });
}

const isType = ({ groupType }: Choice, type: string) => String(groupType) === type;

/**
 * Returns the markup of a group on the vote page.
 * A group with `isSingleVote` gets the candidate's `voteCount` and a vote button, which you bind.
 * The button's id is "vote_btn" with the group's id behind it, such as "vote_btn12".
 * Other groups get a list of choices, each with the customer's earlier prediction for it. Bind them with `bindChoiceFields`.
 * `indexOf` returns the index of a choice among all choices on the page. Pass the same function to `bindChoiceFields`.
 */
export function makeGroupHtml(
  group: Group,
  voteCount: SafeHtml,
  earlierPredictions: Prediction[],
  indexOf: (choice: Choice) => number,
): SafeHtml {
  const { firstChoice, choices, isSingleVote } = group;
  const rows = isSingleVote
    ? safe`${voteCount}${voteRow(group)}`
    : safe`<ul class="list">${headingRow(firstChoice)}${choices.map((choice) => choiceRow(choice, indexOf(choice), earlierPredictions))}</ul>`;
  return safe`<section class="card">${firstChoice.groupName && safe`<h2>${bankTextToHtml(firstChoice.groupName)}</h2>`}${makeGuideHtml(firstChoice)}${rows}${
    firstChoice.groupNote && safe`<p class="hint">${bankTextToHtml(firstChoice.groupNote)}</p>`
  }</section>`;
}

const makeGuideHtml = ({ groupDesc2 = "" }: Choice) =>
  groupDesc2 && safe`<div class="guide">${toSafeHtml(groupDesc2, { extraClasses: ["expand-btn", "expand-content"] })}</div>`;

const voteRow = ({ id, firstChoice }: Group) =>
  safe`<div class="row"><b>${bankTextToHtml(firstChoice.competitionDesc)}</b><button type="button" class="btn quiet" id="vote_btn${id}">${say("Bình chọn", "Vote")}</button></div>`;

function headingRow({ groupDesc = "" }: Choice): SafeHtml | false {
  const [choice, count] = groupDesc.split("|");
  return (
    Boolean(choice && count !== undefined) &&
    safe`<li class="row heads"><span>${bankTextToHtml(choice)}</span><b>${bankTextToHtml(count)}</b></li>`
  );
}

/** Returns a choice's row with a radio button or checkbox. A choice of an unknown type has neither and can't be picked. */
function choiceRow(choice: Choice, index: number, earlierPredictions: Prediction[]): SafeHtml {
  const { competitionId, competitionName, groupId } = choice;
  const type = isType(choice, "1") ? "radio" : isType(choice, "2") && "checkbox";
  const box = type && safe`<input type="${type}" id="c_choice${index}" name="vote_group${groupId}">`;
  const earlier = earlierPrediction(earlierPredictions, competitionId);
  return safe`<li class="row pick-count"><label>${box}<span>${bankTextToHtml(competitionName)}
    <span class="hint" id="c_voteInputBefore${index}" hidden>${earlier && `${earlier} *`}</span></span></label>
    <input type="tel" id="c_voteNumber${index}" maxlength="9" autocomplete="off" placeholder="${say("Nhập số", "Number")}" aria-label="${say("Số người bình chọn giống bạn:", "People who will vote like you:")} ${competitionName}"></li>`;
}

/** Returns the customer's earlier prediction of how many people make the same choice, such as "1,200", or an empty text. */
export function earlierPrediction(predictions: Prediction[], choiceId: Id): string {
  const { votedTogetherNumber } = predictions.find(({ competitionId }) => String(competitionId) === String(choiceId)) ?? {};
  return Number(votedTogetherNumber) > 0 ? formatAmount(votedTogetherNumber) : "";
}

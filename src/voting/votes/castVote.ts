import type { Ask } from "../../backend/functions.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { isEmptyStr } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/navigation.ts";
import { holdHere, wait } from "../../screen/pages/place.ts";
import { getText, say } from "../../texts/texts.ts";
import { askVotes } from "../contest.ts";

type VoteFunction = "competitionVote" | "competitionVote2" | "competitionVote3";

/** The bank has a vote before it, and hasn't said what has become of it. */
let isOut = false;

/**
 * Has the bank count a vote or a prediction. Meanwhile nobody leaves and no tap sends another. Some votes cost money: one whose
 * outcome nobody knows is never told as failed, and the customer leaves the page that sent it.
 */
export function castVote<F extends VoteFunction>(fn: F, vote: Ask<F>, counted: () => void): void {
  if (isOut) return;
  isOut = true;
  const ends = [holdHere(), wait()];
  askVotes(fn, vote, {
    dialog: DIALOG_MODE.HIDDEN,
    done: counted,
    failed(answer) {
      if (!answer || isEmptyStr(answer.resultCode)) sayUnknown();
      else popUp(answer.resultDesc || getText("mes.service_error"));
    },
    ended() {
      isOut = false;
      for (const end of ends) end();
    },
  });
}

function sayUnknown(): void {
  const text = say(
    "Bình chọn của Quý khách đang được xử lý. Quý khách vui lòng xem lại số lượt trước khi bình chọn lại.",
    "Your vote is being processed. Please look at the count before you vote again.",
  );
  popUp(text, { label: getText("common.close_return"), handler: loadHome });
}

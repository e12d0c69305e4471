import { setHtml, text } from "../core/markup.ts";
import { serviceOnScreen } from "../core/service.ts";
import { fetchGuide, showGuide } from "../guide/guide.ts";
import { find, hide } from "../screen/elements.ts";
import { openLayer } from "../screen/layers/layers.ts";
import { loadView } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";

/** The timer of the panel's next step. Opening or closing the panel cancels it. */
let nextStep: number | undefined;

function schedule(step: () => void, ms: number): void {
  clearTimeout(nextStep);
  nextStep = window.setTimeout(step, ms);
}

let close = () => {};

/** Opens the bank's guide to the current service in a panel over the page, or closes the panel if it is open. */
export const openManualHybrid = (): void => loadView("view/outside/layers", toggleGuide);

function toggleGuide(): void {
  const [overlay] = find(".bg-manual");
  const [panel] = find(".user-manual");
  if (!overlay || !panel) return;

  const slideAway = () => {
    panel.classList.remove("action");
    schedule(() => hide(overlay), 600);
  };
  bindClick("#userGuide_close", () => close());
  bindClick(overlay, (_, { target }) => target === overlay && close());
  if (!overlay.hidden) return close();

  const { categoryCode, providerCode } = serviceOnScreen();
  fetchGuide({ categoryCode, providerCode, header: { categoryCode, providerCode } }, (guides) => {
    for (const title of find(panel.querySelectorAll(".title"))) setHtml(title, text(guides[0]?.name));
    for (const content of panel.querySelectorAll(".content-wapper")) showGuide(content, guides, { loop: true });
    close = openLayer(overlay, { close: slideAway });
    schedule(() => panel.classList.add("action"), 200);
  });
}

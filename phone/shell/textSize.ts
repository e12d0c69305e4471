import type { Phone } from "../phone.ts";

/** The font sizes in the page's style sheets, in pixels, before they were changed. */
const originalSizes = new WeakMap<CSSStyleDeclaration, number>();

/**
 * Applies the customer's text size to the page, as a phone's web view does by itself. Multiplies all font sizes in the page's style
 * sheets, also in those that load later. On an iPhone the page decides how large its texts become.
 */
export function applyTextSize(phone: Phone): void {
  const page = phone.web.contentDocument;
  if (!page) return;
  const pagePercent = () => Number.parseFloat(getComputedStyle(page.documentElement).getPropertyValue("--text-size")) || 100;
  const resizeAll = () => {
    const percent = phone.platform === "iOS" ? pagePercent() : phone.textSize;
    for (const { cssRules } of page.styleSheets) resize(cssRules, percent / 100);
  };
  resizeAll();
  const observer = new MutationObserver(resizeAll);
  observer.observe(page.documentElement, { attributeFilter: ["style"] });
  // In development a feature's styles are added when it is loaded
  observer.observe(page.head, { childList: true });
  if (phone.platform === "iOS") phone.callPage("changeTextSize", phone.textSize);
}

function resize(rules: CSSRuleList, factor: number): void {
  for (const rule of rules) {
    if ("cssRules" in rule) resize(rule.cssRules as CSSRuleList, factor);
    if (!("style" in rule)) continue;
    const style = rule.style as CSSStyleDeclaration;
    const size = originalSizes.get(style) ?? (style.fontSize?.endsWith("px") ? Number.parseFloat(style.fontSize) : undefined);
    if (size === undefined) continue;
    originalSizes.set(style, size);
    style.fontSize = `${size * factor}px`;
  }
}

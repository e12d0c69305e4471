import type { Phone } from "../phone.ts";

/** The font sizes as the style sheets have them, in pixels. */
const originalSizes = new WeakMap<CSSStyleDeclaration, number>();

/**
 * Applies the customer's text size to the page. Android's web view does so by itself, and an iPhone's as far as the page asks. A
 * browser on a desk does neither, so all font sizes in the page's style sheets are multiplied here.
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
  if (phone.platform === "iOS") phone.call("changeTextSize", phone.textSize);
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

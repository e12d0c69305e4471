import type { Phone } from "../phone.ts";

/** Sizes as the style sheets have them. */
const written = new WeakMap<CSSStyleDeclaration, number>();

/**
 * Shows the page's text in the size that the customer has set. Android's web view does that by itself, an iPhone's as far as the
 * page asks it to. A browser on a desk does neither: here each size in the page's style sheets is multiplied, and no length.
 */
export function showTextSize(phone: Phone): void {
  const page = phone.web.contentDocument;
  if (!page) return;
  const asked = () => Number.parseFloat(getComputedStyle(page.documentElement).getPropertyValue("--text-size")) || 100;
  const enlarge = () => {
    const percent = phone.platform === "iOS" ? asked() : phone.textSize;
    for (const { cssRules } of page.styleSheets) resize(cssRules, percent / 100);
  };
  enlarge();
  const follow = new MutationObserver(enlarge);
  follow.observe(page.documentElement, { attributeFilter: ["style"] });
  // In development a feature brings its styles with it
  follow.observe(page.head, { childList: true });
  if (phone.platform === "iOS") phone.call("changeTextSize", phone.textSize);
}

function resize(rules: CSSRuleList, factor: number): void {
  for (const rule of rules) {
    if ("cssRules" in rule) resize(rule.cssRules as CSSRuleList, factor);
    if (!("style" in rule)) continue;
    const style = rule.style as CSSStyleDeclaration;
    const size = written.get(style) ?? (style.fontSize?.endsWith("px") ? Number.parseFloat(style.fontSize) : undefined);
    if (size === undefined) continue;
    written.set(style, size);
    style.fontSize = `${size * factor}px`;
  }
}

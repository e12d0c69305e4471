/** A small picture of its own for what the bank names by an address. */
export const drawing = (words: string, colour: string): string => {
  const letters = words.split(" ").map((word) => word.charAt(0));
  return svg(
    `<rect width="96" height="96" rx="22" fill="${colour}"/><text x="48" y="60" font-family="sans-serif" font-size="36" font-weight="700" text-anchor="middle" fill="#fff">${letters.slice(0, 2).join("")}</text>`,
    "0 0 96 96",
  );
};

export const svg = (inside: string, viewBox: string): string =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${inside}</svg>`)}`;

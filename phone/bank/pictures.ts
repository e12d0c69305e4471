/** Draws a small logo with the first letters of a name's first two words. Returns it as a data address. */
export function drawLogo(name: string, colour: string): string {
  const canvas = document.createElement("canvas");
  canvas.width = canvas.height = 96;
  const pen = canvas.getContext("2d");
  if (!pen) return "";
  pen.fillStyle = colour;
  pen.roundRect(0, 0, 96, 96, 22);
  pen.fill();
  pen.fillStyle = "#fff";
  pen.font = "700 36px sans-serif";
  pen.textAlign = "center";
  const letters = name.split(" ").map((word) => word.charAt(0));
  pen.fillText(letters.slice(0, 2).join(""), 48, 60);
  return canvas.toDataURL();
}

/** Returns an SVG picture with this markup inside, as a data address. */
export const makeSvg = (markup: string, viewBox: string): string =>
  `data:image/svg+xml,${encodeURIComponent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="${viewBox}">${markup}</svg>`)}`;

const FORMATS = { wide: [640, 360], photo: [400, 300], portrait: [300, 400], poster: [390, 780] } as const;

/** Draws a large picture with these words on it. Returns it as a data address. */
export function drawPicture(words: string, colour: string, format: keyof typeof FORMATS): string {
  const [width, height] = FORMATS[format];
  const size = Math.min(width / 9, (width * 1.5) / words.length);
  const hill = `<circle cx="${width * 0.8}" cy="${height * 1.1}" r="${width * 0.5}" fill="#fff" opacity=".14"/>`;
  const sun = `<circle cx="${width * 0.22}" cy="${height * 0.24}" r="${width * 0.1}" fill="#fff" opacity=".3"/>`;
  const title = `<text x="${width / 2}" y="${height / 2}" font-family="sans-serif" font-size="${size}" font-weight="700" text-anchor="middle" fill="#fff">${words}</text>`;
  return makeSvg(`<rect width="${width}" height="${height}" fill="${colour}"/>${hill}${sun}${title}`, `0 0 ${width} ${height}`);
}

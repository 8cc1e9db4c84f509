/** Draws the pictures beside the highlights of a release: `npx tsx tools/brand/highlight-art.ts`. */
import { join } from 'node:path';
import { chromium } from 'playwright';

/**
 * The path starts from this script's own folder, so the pictures land in the same place whatever
 * directory the command is run from.
 */
const folder = join(import.meta.dirname, '../../assets/touchpoints/art');
const size = 168;

const lines = (paths: readonly string[]) => paths.map((path) => `<path d="${path}"/>`).join('');

/** The six lines of a hexagram, from the top down. */
const hexagram = (left: number, top: number, width: number, gap: number, whole: string) =>
  lines(
    [...whole].map((line, place) => {
      // The first character of `whole` is the top line. On the card, '101101' runs from y 15 down
      // to y 33 in steps of 3.6.
      const y = top + place * gap;
      // Two halves of 0.42 leave 0.16 of the width open. At a width of 14 that is 2.24, and the
      // round caps of a 1.5 stroke take 0.75 from each side, so about 0.74 stays visible.
      const half = width * 0.42;
      return line === '1'
        ? `M${left} ${y}h${width}`
        : `M${left} ${y}h${half}M${left + width - half} ${y}h${half}`;
    }),
  );

/**
 * A count of 12 gives 0, 30 and so on to 330; 360 is left out because it would repeat 0. The
 * callback must turn its own piece, about its own centre.
 */
const around = (count: number, draw: (degrees: number) => string) =>
  Array.from({ length: count }, (_, place) => draw((place * 360) / count)).join('');

const red = '#cf4b3a';
/**
 * The surrounding svg strokes its shapes, so a dot turns the stroke off to keep its exact radius.
 * A radius of 0 draws nothing, which is how the calendar leaves room for its red day.
 */
const dot = (x: number, y: number, radius: number, color = '#2e2b26') =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${color}" stroke="none"/>`;

/** On a grid of 56 by 56, with the ink of the app's glyphs and one touch of its red. */
const drawings: Readonly<Record<string, string>> = {
  plate:
    '<circle cx="28" cy="29" r="18"/><circle cx="28" cy="29" r="11"/>' +
    around(12, (degrees) => `<path d="M28 14.5v3" transform="rotate(${degrees} 28 29)"/>`) +
    `${dot(28, 29, 2)}<path d="M28 4.5l3 5h-6z" fill="${red}" stroke="none"/>`,
  card:
    `<rect x="15" y="8" width="26" height="40" rx="3.5"/>${hexagram(21, 15, 14, 3.6, '101101')}` +
    `<rect x="31" y="39" width="5" height="5" rx="1" fill="${red}" stroke="none"/>`,
  calendar:
    '<rect x="10" y="13" width="36" height="33" rx="4"/><path d="M10 22h36M19 9v7M37 9v7"/>' +
    [28, 34, 40]
      .flatMap((y) => [17, 24.3, 31.6, 39].map((x) => dot(x, y, x === 31.6 && y === 34 ? 0 : 1.4)))
      .join('') +
    dot(31.6, 34, 3, red),
  atlas:
    '<circle cx="28" cy="28" r="7.5"/>' +
    around(8, (degrees) => {
      // The sides stand 45 degrees apart, so 45, 135, 225 and 315 give an odd quotient and a
      // broken inner line. It still spans 9 units: 3.3, a gap of 2.4, and 3.3.
      const hasGap = (degrees / 45) % 2 === 1;
      const inner = hasGap ? 'M23.5 14h3.3M29.2 14h3.3' : 'M23.5 14h9';
      return `<path d="M23 10.5h10${inner}" transform="rotate(${degrees} 28 28)"/>`;
    }) +
    dot(28, 28, 2.6, red),
  seal:
    `<rect x="12" y="12" width="32" height="32" rx="5" fill="${red}" stroke="none"/>` +
    '<g stroke="#f7f1e4" stroke-width="2.2"><path d="M19 20h7M19 20v15h7M19 27.5h7M31 20h6v11l-2 2M31 20v16.5"/></g>',
  book:
    '<path d="M14 10h28a1.5 1.5 0 0 1 1.5 1.5v33a1.5 1.5 0 0 1-1.5 1.5H14z"/><path d="M19 10v36"/>' +
    `${lines(['M14 16h5', 'M14 24h5', 'M14 32h5', 'M14 40h5'])}` +
    `<rect x="31" y="15" width="7" height="18" rx="1"/><path d="M34.5 19v10" stroke="${red}"/>`,
};

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
});
const page = await browser.newPage({ viewport: { width: size, height: size } });
// Each key becomes a file name, so renaming one leaves the old picture in the folder.
for (const [name, drawing] of Object.entries(drawings)) {
  // 56 units fill 168 pixels, so one unit is three pixels and the 1.5 stroke comes out 4.5 wide.
  await page.setContent(
    `<body style="margin: 0"><svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 56 56"
      width="${size}" style="display: block" fill="none" stroke="#2e2b26" stroke-width="1.5"
      stroke-linecap="round" stroke-linejoin="round">${drawing}</svg>`,
  );
  await page.screenshot({ path: join(folder, `${name}.png`), omitBackground: true });
}
await browser.close();

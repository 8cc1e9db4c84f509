/** Makes what stands on shared pictures: `npx tsx tools/brand/share-images.ts`. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright';

const root = join(import.meta.dirname, '../..');
const folder = join(root, 'assets/brand');
/**
 * The match is greedy: it runs from the first path to the last self-closing tag and leaves out
 * what stands before. A drawing without a path stops the script here.
 */
const coin = readFileSync(join(folder, 'app-icon.svg'), 'utf8').match(/<path[\s\S]*\/>/)![0];
/**
 * The font goes into the page as data, because content set directly has no folder to load files
 * from.
 */
const lora = readFileSync(
  join(root, 'node_modules/@fontsource/lora/files/lora-latin-600-normal.woff2'),
).toString('base64');

/**
 * The view box runs from 70 to 442, so its centre is at 256 both ways.
 */
const drawing = (color: string, size: number) =>
  `<svg width="${size}" height="${size}" viewBox="70 70 372 372">${coin.replaceAll('#c8a86a', color)}</svg>`;

const lockup = (color: string) => `<div style="display: flex; align-items: center; gap: 20px;
  block-size: 144px; color: ${color}; font: 600 52px Lora">${drawing(color, 92)}Tessavel</div>`;

const pictures = [
  { file: 'share-lockup-white.png', width: 338, height: 144, content: lockup('#f3ece0') },
  { file: 'share-lockup-ink.png', width: 338, height: 144, content: lockup('#2c2721') },
  {
    file: 'share-seal.png',
    width: 84,
    height: 84,
    content: `<div style="display: grid; place-items: center; block-size: 84px; border-radius: 50%;
      background: #2c2721">${drawing('#8f7038', 56)}</div>`,
  },
];

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
});
const page = await browser.newPage();
for (const { file, width, height, content } of pictures) {
  // The screenshot takes in the viewport, not the content, so a longer name would be cut off at
  // the picture's width.
  await page.setViewportSize({ width, height });
  await page.setContent(`<style>@font-face { font-family: Lora; font-weight: 600;
    src: url(data:font/woff2;base64,${lora}) }</style><body style="margin: 0">${content}`);
  // Without this wait the name could be drawn in a fallback font.
  await page.evaluate(() => document.fonts.ready);
  // What the content leaves uncovered, such as the corners around the round seal, stays
  // transparent.
  await page.screenshot({ path: join(folder, file), omitBackground: true });
  console.log(`${file}: ${width} by ${height}`);
}
await browser.close();

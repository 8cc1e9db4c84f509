/** Makes the app's icons from `assets/brand/app-icon.svg`: `npx tsx tools/brand/icons.ts`. */
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright';

const folder = join(import.meta.dirname, '../../assets/brand');
const drawing = readFileSync(join(folder, 'app-icon.svg'), 'utf8');
const addressOf = (svg: string) =>
  `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64')}`;
/** The mark alone, without ground or margin. */
const mark = drawing.replace(/<rect[^>]*>/, '').replace('0 0 512 512', '74 74 364 364');
const whiteMark = mark.replaceAll('#c8a86a', '#fff');

/** Where the system cuts out a shape of its own, the ground goes to the edge. */
const icons = [
  { file: 'icon-192.png', size: 192, cornerShare: 0.22 },
  { file: 'icon-512.png', size: 512, cornerShare: 0.22 },
  { file: 'icon-512-maskable.png', size: 512, cornerShare: 0 },
  { file: 'icon-180.png', size: 180, cornerShare: 0 },
  { file: 'app-icon.png', size: 512, cornerShare: 0 },
  { file: 'mark-object.png', size: 504, cornerShare: 0, drawing: mark },
  // Phones take only the shape of what stands in their status bar.
  { file: '../icons/notification.png', size: 96, cornerShare: 0, drawing: whiteMark },
];

const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
});
const page = await browser.newPage();
for (const { file, size, cornerShare, ...own } of icons) {
  await page.setViewportSize({ width: size, height: size });
  await page.setContent(
    `<body style="margin: 0"><img src="${addressOf(own.drawing ?? drawing)}"
      style="display: block; width: 100%; border-radius: ${cornerShare * 100}%">`,
  );
  await page.screenshot({ path: join(folder, file), omitBackground: true });
  console.log(`${file}: ${size} by ${size}`);
}
await browser.close();

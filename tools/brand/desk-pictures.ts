/**
 * Takes the small pictures by which people choose a form, from the faces themselves. Run it when they
 * look different: `npx tsx tools/brand/desk-pictures.ts`
 */
import { mkdirSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { chromium } from 'playwright';
import { browserArguments, ensureBrowser } from '../run/browser.ts';
import { buildApp, serveApp } from '../run/serve.ts';

const folder = join(import.meta.dirname, '../../assets/standby');
const side = 56;
const density = 3;

interface Picture {
  readonly form: string;
  readonly time?: string;
  /** The middle of a square, and its side. */
  readonly clip: readonly [x: number, y: number, side: number];
}

/**
 * The time is given where the picture depends on it; the others take the default in the loop
 * below.
 */
const pictures: Readonly<Record<string, Picture>> = {
  wheel: { form: 'chen-wheel', clip: [368, 169, 300] },
  tear: { form: 'tear-calendar', clip: [422, 170, 250] },
  pentad: { form: 'pentad-scroll', clip: [411, 181, 140] },
  moon: { form: 'star-map', time: '2026-03-28T21:00', clip: [229, 102, 50] },
  page: { form: 'thread-book', clip: [526, 180, 180] },
  xiu: { form: 'star-map', time: '2026-03-27T21:00', clip: [390, 132, 140] },
};

await buildApp('development');
const app = await serveApp('development');
const browser = await chromium.launch({
  executablePath: ensureBrowser(),
  args: [...browserArguments],
});
const page = await browser.newPage({
  baseURL: app.address,
  viewport: { width: 844, height: 390 },
  deviceScaleFactor: density,
  locale: 'zh-CN',
});

/** Letters have come, and what moved has come to rest. */
const restMs = 4000;

mkdirSync(folder, { recursive: true });
for (const [name, { form, time = '2026-03-25T15:40', clip }] of Object.entries(pictures)) {
  await page.goto(`/catalogue/desk?bare&form=${form}&time=${time}`);
  // The rest is counted from when the background is visible, not from when the page has loaded.
  await page.getByTestId('lianpan-background').waitFor();
  await page.waitForTimeout(restMs);
  const [x, y, size] = clip;
  // The clip wants the upper left corner, in CSS pixels: the wheel's middle 368, 169 with side 300
  // begins at 218, 19.
  const shot = await page.screenshot({
    clip: { x: x - size / 2, y: y - size / 2, width: size, height: size },
  });
  // This function runs in the browser and sees only what is passed to it. Its canvas does the
  // scaling: at density 3 the wheel's 300 pixels arrive as 900 and are drawn into 168, which is 56
  // times 3.
  const jpeg = await page.evaluate(
    async ([source, pixels]) => {
      const picture = new Image();
      picture.src = source;
      // Drawing before the picture is decoded could leave the canvas empty.
      await picture.decode();
      const canvas = Object.assign(document.createElement('canvas'), {
        width: pixels,
        height: pixels,
      });
      const pen = canvas.getContext('2d')!;
      pen.imageSmoothingQuality = 'high';
      pen.drawImage(picture, 0, 0, pixels, pixels);
      return canvas.toDataURL('image/jpeg', 0.85);
    },
    [`data:image/png;base64,${shot.toString('base64')}`, side * density] as const,
  );
  // What follows the comma of the data URL is the JPEG itself in base64.
  writeFileSync(join(folder, `${name}.jpg`), Buffer.from(jpeg.split(',')[1]!, 'base64'));
}

await browser.close();
await app.close();
// Ends the run even if something still keeps the event loop busy.
process.exit();

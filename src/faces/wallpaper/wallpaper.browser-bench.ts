/*
 * Drives the catalogue's page through its own selects and yields a row for each timing. The steps
 * depend on each other: size, style, skin and the number of pictures stay as the previous step
 * left them, so moving one changes what the later ones measure. Closing the context comes last.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

interface Painted {
  /** Until all pictures show. */
  readonly wholeMs: number;
  /** The longest that the page was busy with one thing. */
  readonly busyMs: number;
}

/** Chooses something on the catalogue's page, and waits for the pictures. */
const choose = (page: Page, name: string, value: string): Promise<Painted> =>
  page.evaluate(
    async ([name, value]) => {
      // This function runs inside the page, so it sees only the name and value handed over as
      // arguments. A label's text also includes its options, hence the comparison of beginnings.
      const labels = [...document.querySelectorAll('label')];
      const select = labels
        .find((one) => one.textContent.startsWith(name))!
        .querySelector('select')!;
      const startMs = performance.now();
      let lastMs = startMs;
      let busyMs = 0;
      // Two ports keep a message going round: each arrival posts the next. A message can't arrive
      // while the page is busy, so the longest gap between two arrivals is the longest stretch of
      // blocking work.
      const { port1, port2 } = new MessageChannel();
      port1.onmessage = () => {
        const nowMs = performance.now();
        busyMs = Math.max(busyMs, nowMs - lastMs);
        lastMs = nowMs;
        port2.postMessage(undefined);
      };
      select.value = value;
      // Setting the value fires no event, and React hears this one only because it bubbles up to
      // its root.
      select.dispatchEvent(new Event('change', { bubbles: true }));
      port2.postMessage(undefined);
      // At least one frame passes before the first look, since the canvases may not be marked busy
      // right after the event.
      do await new Promise(requestAnimationFrame);
      while (document.querySelector('canvas[role=img][aria-busy]'));
      const wholeMs = performance.now() - startMs;
      // Ends the round of messages, which would otherwise go on and disturb the next measurement.
      port1.close();
      return { wholeMs, busyMs };
    },
    [name, value] as const,
  );

const quickStyles = ['b', 'd', 'f', 'h', 'i', 'j', 'l', 'n'];
/**
 * The page starts with ink and each round ends with it, so beginning with paper makes every choice
 * a real change.
 */
const skins = ['paper', 'jade', 'cinnabar', 'azure', 'ink'];

/** The first thumbnail opens the faces that its style is written in. */
const firstAims: Readonly<Record<string, string>> = { b: '105 ms', d: '75 ms', n: '124 ms' };

/**
 * Choosing the style is timed apart, and the median then covers the five changes of skin. They run
 * one after another, as overlapping ones would count each other's work.
 */
async function thumbnailMs(page: Page, style: string) {
  const first = await choose(page, 'style', style);
  const times: number[] = [];
  for (const skin of skins) times.push((await choose(page, 'skin', skin)).busyMs);
  return { firstMs: first.busyMs, laterMs: median(times) };
}

const savePicture = (page: Page): Promise<number> =>
  page.evaluate(async () => {
    const startMs = performance.now();
    const canvas = document.querySelector<HTMLCanvasElement>('canvas[role=img]')!;
    // Without a type, toBlob encodes a PNG; its callback marks the end of the encoding.
    await new Promise((resolve) => canvas.toBlob(resolve));
    return performance.now() - startMs;
  });

export default async function* wallpapers(bench: BrowserBench): AsyncGenerator<BenchRow> {
  const page = await bench.open('/catalogue/wallpapers');
  await page.locator('canvas[role=img]:not([aria-busy])').waitFor();
  await choose(page, 'size', 'Thumbnail');
  for (const style of quickStyles) {
    const name = `A wallpaper's thumbnail in style ${style.toUpperCase()}`;
    const { firstMs, laterMs } = await thumbnailMs(page, style);
    yield { name, median: formatMs(laterMs), aim: '16 ms' };
    // Only styles with an aim of their own get a second row.
    const aim = firstAims[style];
    if (aim) yield { name: '  the first one', median: formatMs(firstMs), aim };
  }

  await choose(page, 'style', 'h');
  await page.getByLabel('26 days at once').check();
  // Waits until no canvas is busy any more, so that the 26 pictures' first painting stays out of
  // the next timing.
  await page.locator('canvas[role=img][aria-busy]').first().waitFor({ state: 'detached' });
  const many = await choose(page, 'skin', 'paper');
  yield { name: 'Busy at once during 26 thumbnails', median: formatMs(many.busyMs), aim: '16 ms' };
  await page.getByLabel('26 days at once').uncheck();

  const dial = await choose(page, 'style', 'a');
  yield { name: 'The dial of style A at rest', median: formatMs(dial.wholeMs), aim: '400 ms' };
  yield { name: '… busy at once', median: formatMs(dial.busyMs), aim: '16 ms' };

  const strip = await choose(page, 'style', 'g');
  yield { name: "A year's sky over a new place", median: formatMs(strip.wholeMs), aim: '2 s' };

  // The style is settled before the size changes, so the time covers only the painting at full
  // size, to which the encoding is added.
  await choose(page, 'style', 'h');
  const { wholeMs } = await choose(page, 'size', 'File');
  const savedMs = wholeMs + (await savePicture(page));
  yield { name: 'A wallpaper of 1440 by 3200 as a PNG', median: formatMs(savedMs), aim: '1.5 s' };
  await page.context().close();
}

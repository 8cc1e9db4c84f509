/*
 * Measures in a real browser how long a glossary entry takes to open and how much work each frame
 * costs while an answer unfolds. The texts are lengthened on their way to the page, so the route
 * must be in place before the knowledge page loads. Each measure is repeated and its median
 * becomes a row beside its aim.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { workClock } from '../../../tools/run/frame-works.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';

const charactersEach = 2000;
const times = 5;

/** Makes every answer and explanation as long as the longest that writers may write. */
async function lengthenTexts(page: Page): Promise<void> {
  // The phrase has 36 characters with its last space. 2000 / 36 is 55.6, which `repeat` cuts to
  // 55, so 1980 characters are added.
  const filler = { t: 'And so it goes on, word after word. '.repeat(charactersEach / 36) };
  await page.route(/\/en[^/]*\.json/, async (route) => {
    const response = await route.fetch();
    // Passed on untouched, since other answers need not carry a document to lengthen.
    if (response.status() !== 200) return route.fulfill({ response });
    const document = await response.json();
    for (const { kind, items, groups } of document.chapters ?? []) {
      const entries = kind === 'glossary' ? groups.flatMap(({ terms }: never) => terms) : items;
      // The text has a different name in different kinds of entry; whichever is there gets one
      // more paragraph made of a single run.
      for (const entry of entries) (entry.a ?? entry.essence ?? entry.body).push([filler]);
    }
    await route.fulfill({ response, json: document });
  });
}

const openMs = (page: Page, testId: string): Promise<number> =>
  page.evaluate(async (testId) => {
    // Waits for the number to change and not for one to appear, as the page tapped on may have
    // such an element already.
    const shown = document.querySelectorAll('[data-testid=kb-scroll]').length;
    // The clock and the tap both run inside the page, so the way to and from Playwright isn't
    // counted.
    const startMs = performance.now();
    document.querySelector<HTMLElement>(`[data-testid="${testId}"]`)!.click();
    while (document.querySelectorAll('[data-testid=kb-scroll]').length === shown)
      await new Promise(requestAnimationFrame);
    return performance.now() - startMs;
  }, testId);

const openingMs = 240;
/**
 * At 60 frames a second, 240 ms hold 14.4 frames.
 */
const framesEach = openingMs / (1000 / 60);

/**
 * The browser moves the answer by itself and asks the page for few frames, so all work counts that
 * is done meanwhile, beyond what a page does while nothing happens.
 */
async function frameMsWhile(page: Page, testId: string): Promise<number> {
  const workMs = await workClock(page);
  // Spreads the work done during one opening over its frames: 72 ms of work would make 5 ms for
  // each.
  const frameMs = async (tapped: string) => {
    const before = await workMs();
    await page.evaluate(
      async ([tapped, openingMs]) => {
        document.querySelector<HTMLElement>(`[data-testid="${tapped}"]`)?.click();
        await new Promise((resolve) => setTimeout(resolve, openingMs));
      },
      [tapped, openingMs] as const,
    );
    return ((await workMs()) - before) / framesEach;
  };
  // With no element of this id the click is skipped, so the same wait measures what the page does
  // at rest.
  const idleMs = await frameMs('nothing');
  return (await frameMs(testId)) - idleMs;
}

export default async function knowledgeBase(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/packs');
  await lengthenTexts(page);
  await page.goto(new URL('/catalogue/knowledge?motion=full', page.url()).href);
  await page.getByRole('button', { name: 'g.time', exact: true }).click();
  await page.getByTestId('kb-item-term.pentads').waitFor();
  // Lets the work of loading die down, so that it doesn't count towards the first opening.
  await page.waitForTimeout(1500);
  const openings: number[] = [];
  for (let time = 0; time < times; time++) {
    openings.push(await openMs(page, 'kb-item-term.pentads'));
    await page.waitForTimeout(1000);
    await page.goBack();
    await page.waitForTimeout(1000);
  }

  await page.goBack();
  await page.getByRole('button', { name: 'ch.faq', exact: true }).click();
  await page.getByTestId('kb-item-faq.1').waitFor();
  await page.waitForTimeout(1500);
  const frames: number[] = [];
  // Takes another question each time, so every tap opens an answer that was still closed.
  for (let question = 1; question <= times; question++) {
    frames.push(await frameMsWhile(page, `kb-item-faq.${question}`));
    await page.waitForTimeout(500);
  }
  await page.context().close();
  return [
    { name: 'From a link to its entry', median: formatMs(median(openings)), aim: '300 ms' },
    { name: 'Frame of an opening answer', median: formatMs(median(frames)), aim: '6 ms' },
  ];
}

/*
 * Reads one hexagram by way of a card and another by way of the atlas, and compares what the page
 * reports of the two. The reports are picked out of the requests that the page sends, so the
 * listener stands before the first goto.
 */
import type { Page } from 'playwright';
import { expect, test } from 'vitest';
import { objectIn, objectsInText } from '#base/json.ts';
import { castByNumbers } from './cast-by-numbers.ts';
import { openPhone } from './phone.ts';

/** What the app tells of the texts that are read, as "hexagram 11". */
function contentTold(page: Page): string[] {
  // The array is returned at once and goes on filling as requests are sent, so callers have to
  // poll it.
  const told: string[] = [];
  page.on('request', (request) => {
    if (!request.url().endsWith('/api/v2/app/events')) return;
    const { events } = request.postDataJSON();
    // The values of the props are joined in their own order, so a kind "hexagram" followed by the
    // number 11 becomes "hexagram 11".
    for (const { name, props } of objectsInText(JSON.stringify(events)))
      if (name === 'content_open') told.push(Object.values(objectIn(props)!).join(' '));
  });
  return told;
}

/** The page before may still be on its way out. */
async function readFirstLine(page: Page): Promise<void> {
  await page.getByTestId('hex-detail-yao-1').last().tap();
  await page.getByTestId('hex-detail-yao-1-source').last().tap();
  await page.getByTestId('classics-reader').waitFor();
}

test('what is read from a card is told to nobody, and what is looked up in the atlas is', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  const told = contentTold(page);
  await page.goto('/');
  await castByNumbers(page);
  await page.getByTestId('sign-act-读').tap();
  await page.getByTestId('deep-yao-title').tap();
  await page.getByTestId('hex-rel-opposite').last().tap();
  await page.getByRole('heading', { level: 1, name: 'Standstill' }).waitFor();
  await readFirstLine(page);
  await page.getByTestId('classics-page-back').tap();

  await page.getByTestId('hex-detail-atlas').tap();
  await page.getByTestId('atlas-seg-hexagrams').waitFor();
  await page.goto('/');
  await page.getByTestId('tab-item-2').tap();
  await page.getByTestId('hall-status-atlas').tap();
  await page.getByTestId('atlas-seg-hexagrams').tap();
  await page.getByTestId('atlas-cell-11').tap();
  await page.getByTestId('atlas-cell-11').tap();
  await readFirstLine(page);
  // The whole list is compared, so a report from the card's part of the walk would stand in it as
  // an extra entry and fail the test.
  await expect.poll(() => told).toEqual(['hexagram 11', 'classic zhouyi/hex-11']);
});

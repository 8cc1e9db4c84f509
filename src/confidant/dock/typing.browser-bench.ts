/*
 * Measures how much work one typed letter costs below a long conversation. The same question is
 * typed into the dock's field and then into a bare textarea on the same page, and the difference
 * leaves out what typing costs anyway.
 */
import type { Page } from 'playwright';
import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { workClock } from '../../../tools/run/frame-works.ts';
import { formatMs } from '../../../tools/run/measure.ts';
import { openPaperToAskOn } from '../paper-to-ask-on.fixture.ts';

const turns = 50;
const question = 'Should I write to my brother before the year is over?';

/** Letters typed below a long conversation, while nothing else moves. */
export default async function typing(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await openPaperToAskOn(bench, { name: 'wu', motion: 'reduced' });
  await page.getByTestId('ask-suggestion-0').click();
  await page.locator('[data-message^="ans"]').waitFor();
  await page
    .getByTestId('ask-turn')
    .first()
    .evaluate((turn, count) => {
      // Starts at 1 for the turn that is there, so 49 copies make 50. They are bare nodes unknown
      // to React and burden only the browser's own work.
      for (let more = 1; more < count; more++) turn.after(turn.cloneNode(true));
    }, turns);
  await page.getByTestId('paper-dock-field').focus();
  // Lets the work that the focus sets off run out before the clock is first read.
  await page.waitForTimeout(2000);
  const below = await workForLetter(page);
  // Replaces the whole paper, so this measurement has to come second.
  await page.setContent('<textarea autofocus></textarea>');
  const alone = await workForLetter(page);
  await page.context().close();
  const name = `A letter below ${turns} turns, beyond that in a bare field`;
  return [{ name, median: formatMs(below - alone), aim: '16 ms' }];
}

async function workForLetter(page: Page): Promise<number> {
  const work = await workClock(page);
  const before = await work();
  await page.keyboard.type(question, { delay: 60 });
  // Spread over all 53 characters, spaces included.
  return ((await work()) - before) / question.length;
}

/*
 * Measures how quickly the time zone page opens and answers to typing. Listeners placed within the
 * page collect the times while the bench taps, types and goes back for five rounds; at the end the
 * lists are fetched and their medians become the rows.
 */
import type { BenchRow, BrowserBench } from '../../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../../tools/run/measure.ts';

/**
 * Milliseconds per measure: five rounds with three letters each make 5 openings and 15 entries for
 * each of the other two.
 */
type Timed = Record<'opening' | 'letter' | 'found', number[]>;

/** All within the page, since the way there and back takes longer than a letter. */
function watchTimes(): Timed {
  const times: Timed = { opening: [], letter: [], found: [] };
  // Finds the list by a row whose test id has a slash, as zone ids like Asia/Yakutsk do. Without
  // such a row this is undefined, which also counts as a changed list.
  const listText = () =>
    document.querySelector('[role=radiogroup]:has([data-testid*="/"])')?.textContent;
  // A frame callback runs before the frame is painted; the timer set within it fires afterwards.
  const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)));
  const until = async (isThere: () => boolean) => {
    do await painted();
    while (!isThere());
  };
  addEventListener(
    'click',
    async ({ timeStamp }) => {
      await until(() => !!document.querySelector('[data-testid=zone-search]')?.checkVisibility());
      times.opening.push(performance.now() - timeStamp);
    },
    true,
  );
  addEventListener(
    'input',
    async ({ timeStamp }) => {
      // Read in the capture phase, before the field's own handler can change the list.
      const before = listText();
      await painted();
      times.letter.push(performance.now() - timeStamp);
      if (listText() === before) await until(() => listText() !== before);
      times.found.push(performance.now() - timeStamp);
    },
    true,
  );
  return times;
}

export default async function choosingATimeZone(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/catalogue/settings');
  await page.getByText('calendar', { exact: true }).click();
  const row = page.getByTestId('calendar-home-zone');
  await row.waitFor();
  // A handle keeps the arrays in the page, where the listeners go on filling them; they are copied
  // out after the last round.
  const times = await page.evaluateHandle(watchTimes);
  for (let round = 0; round < 5; round++) {
    await row.click();
    await page.getByTestId('zone-search').focus();
    await page.waitForTimeout(2000);
    // The pause between letters gives the list time to change before the next one is timed.
    await page.keyboard.type('new', { delay: 400 });
    await page.waitForTimeout(600);
    await page.goBack();
    await row.waitFor();
    await page.waitForTimeout(600);
  }
  const { opening, letter, found } = await times.jsonValue();
  return [
    { name: 'Time zones: from tap to page', median: formatMs(median(opening)), aim: '300 ms' },
    { name: 'Time zones: a key in the search', median: formatMs(median(letter)), aim: '31 ms' },
    { name: 'Time zones: until those found show', median: formatMs(median(found)) },
  ];
}

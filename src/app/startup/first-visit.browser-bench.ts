import type { BenchRow, BrowserBench } from '../../../tools/run/bench-types.ts';
import { formatMs, median } from '../../../tools/run/measure.ts';
import { slow4g, slowWayTo } from '../../../tools/run/slow-network.ts';

const visits = 3;

/** Before the app's faces are named, a browser would say that nothing is missing. */
const havePlateLetters = (): boolean =>
  [...document.fonts].some(({ family }) => family.includes('LXGW WenKai')) &&
  document.fonts.check('16px "LXGW WenKai"', '甲子冬至天心');

/** On a phone that is fast enough, but has a weak signal and none of the app's files. */
export default async function firstVisit(bench: BrowserBench): Promise<BenchRow[]> {
  const page = await bench.open('/', 'trial');
  await page.getByTestId('home-action').waitFor({ timeout: 60_000 });
  const { origin } = new URL(page.url());
  const frames: number[] = [];
  const homes: number[] = [];
  const letters: number[] = [];
  for (let visit = 0; visit < visits; visit++) {
    // Each way has an address of its own, for which nothing is kept yet.
    const way = await slowWayTo(origin, slow4g);
    const visitor = await page.context().newPage();
    await visitor.goto(way.address, { waitUntil: 'commit' });
    await visitor.getByTestId('home-action').waitFor({ timeout: 60_000 });
    const [frame = 0, home] = await visitor.evaluate(() => [
      performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
      performance.now(),
    ]);
    frames.push(frame);
    homes.push(home!);
    await visitor.waitForFunction(havePlateLetters, undefined, { timeout: 60_000 });
    letters.push(await visitor.evaluate(() => performance.now()));
    await visitor.close();
    way.close();
  }
  await page.context().close();
  return [
    { name: 'First frame of a visit on slow 4G', median: formatMs(median(frames)) },
    { name: 'The home screen then', median: formatMs(median(homes)), aim: '5 s' },
    { name: "The plate's own letters then", median: formatMs(median(letters)), aim: '13 s' },
  ];
}

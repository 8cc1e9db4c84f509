/*
 * Walks through the atlas and the Library: marks left by a cast, the way back out of linked
 * hexagrams, and the solar terms around midnight and the end of their year. Motion is reduced
 * throughout.
 */
import { test } from 'vitest';
import { castByNumbers } from './cast-by-numbers.ts';
import { openPhone } from './phone.ts';

test('what one casts is met in the atlas, and sealed there as on its paper', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  await page.goto('/');
  await castByNumbers(page);
  await page.getByTestId('sign-act-读').tap();
  await page.getByTestId('deep-yao-title').tap();
  await page.locator('[data-lit]').waitFor();
  await page.getByTestId('hex-detail-today').getByRole('checkbox').first().tap();
  await page.goBack();
  // A seal set in the atlas shows on the paper too. Being attached is enough, as it may lie
  // outside the visible part.
  const seals = page.getByTestId('paper-scroll').getByRole('checkbox', { checked: true });
  await seals.waitFor({ state: 'attached' });

  await page.goto('/atlas/hexagram/11');
  await page.getByTestId('hex-detail-atlas').tap();
  // The numbers cast give hexagram 11 changing into 46, and the atlas marks the two differently.
  await page.locator('[data-testid=atlas-cell-11][data-met=sign]').waitFor();
  await page.locator('[data-testid=atlas-cell-46][data-met=changed]').waitFor();
});

test('one Back leaves all related hexagrams', async () => {
  const page = await openPhone({ reducedMotion: 'reduce' });
  await page.goto('/atlas/hexagram/11');
  // Each relation is tapped on the page the last one led to: 11 has 12 as its opposite, 12 has 53
  // as its nuclear, and 53 with its first line changed is 37.
  const related = { opposite: 'Standstill', nuclear: 'Gradual Progress', 'one-0': 'The Family' };
  for (const [relation, name] of Object.entries(related)) {
    await page.getByTestId(`hex-rel-${relation}`).last().tap();
    await page.getByRole('heading', { level: 1, name }).last().waitFor();
  }
  await page.goBack();
  // Three steps deep, a single Back has to remove them all.
  await page.getByTestId('entry-scroll').first().waitFor({ state: 'detached' });
});

test('the Library counts on at midnight, and leads past the end of the year', async () => {
  const viewport = { width: 1180, height: 820 };
  const page = await openPhone({ reducedMotion: 'reduce', timezoneId: 'Asia/Shanghai', viewport });
  await page.clock.install({ time: new Date('2026-01-25T23:58:30+08:00') });
  await page.goto('/');
  await page.getByTestId('tab-item-2').tap();
  const ring = page.getByTestId('hall-ecliptic-ring').getByRole('slider');
  await ring.and(page.locator('[aria-valuetext="Great Cold, Day\u00a06"]')).waitFor();
  // 110 seconds after 23:58:30 it is 00:00:20, so the sixth day has become the seventh.
  await page.clock.fastForward(110_000);
  await ring.and(page.locator('[aria-valuetext="Great Cold, Day\u00a07"]')).waitFor();

  await page.getByTestId('hall-status-atlas').tap();
  await page.getByTestId('term-detail-next').tap();
  const start = page.getByTestId('term-open-day');
  // The term after Great Cold begins a new round, so the way on must not end there.
  await start.filter({ hasText: 'February 4, 2026' }).waitFor();
  await page.getByTestId('term-detail-previous').tap();
  await start.filter({ hasText: 'January 20, 2026' }).waitFor();
});

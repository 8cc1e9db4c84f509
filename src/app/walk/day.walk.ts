/*
 * Opens days by their address in a fixed time zone, so that the expected hours don't depend on the
 * machine. One test moves through the sky by keys, the other goes on from a date that never was.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';

test('a link leads to a day, and the keyboard to eight o’clock on the next', async () => {
  const page = await openPhone({ timezoneId: 'Asia/Shanghai', reducedMotion: 'reduce' });
  await page.goto('/day/2026-03-20');
  await page.getByText('Spring Equinox · 22:46').waitFor();
  const sky = page.getByTestId('day-sky-canvas');
  await sky.press('PageUp');
  await page.getByTestId('day-sky-readout').getByText('March 21, 2026').waitFor();
  const time = () => sky.getAttribute('aria-valuetext');
  // Goes back one step at a time until the spoken value begins with 08:00, so a step has to land
  // exactly on the hour. A value that is not there yet counts as another time.
  while (!(await time())?.startsWith('08:00')) await sky.press('ArrowLeft');
  expect(await time()).toBe('08:00, Dragon hour');
});

test('a date that its zone has skipped has neighbours', async () => {
  const page = await openPhone({ timezoneId: 'Pacific/Apia' });
  // Samoa left this date out when it changed sides of the date line.
  await page.goto('/day/2011-12-30');
  await page.getByText('This date was skipped in this time zone.').waitFor();
  await page.getByTestId('day-next').tap();
  // With the pentad, as the Library may say the same of today.
  await page.getByText('Winter Solstice · Day 11 · 2nd').waitFor();
});

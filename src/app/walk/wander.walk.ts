/*
 * Lets one Wanderer for each seed loose on a phone of its own, all at the same time, and fails
 * with their joined reports if something broke. Wishes from the environment replace the seeds,
 * screen size, locale and length.
 */
import { expect, test } from 'vitest';
import { openPhone } from './phone.ts';
import { Wanderer } from './wanderer.ts';

/** Other seeds, for longer: `WANDER='seeds=a,b&minutes=5&locale=de-DE&size=820x1180'`. */
const wishes = new URLSearchParams(process.env.WANDER);
const seeds = (wishes.get('seeds') ?? 'well,gate,path').split(',');
/**
 * `820x1180` becomes 820 and 1180; without a size both defaults hold.
 */
const [width = 390, height = 844] = wishes.get('size')?.split('x').map(Number) ?? [];
const locale = wishes.get('locale') ?? 'en-US';
/**
 * Without a wish this is 0, and a walk ends after `fewSteps` steps instead of at a deadline.
 */
const minutes = Number(wishes.get('minutes'));
const fewSteps = 24;

/** What broke on one phone, after which taps. */
async function faultsOn(seed: string, untilMs: number): Promise<readonly string[]> {
  const page = await openPhone({ locale, viewport: { width, height } });
  await page.clock.install({ time: new Date('2026-05-05T10:00:00') });
  const wanderer = new Wanderer(page, seed);
  await wanderer.wander((step) => (minutes ? Date.now() > untilMs : step === fewSteps));
  const lastSteps = wanderer.steps.slice(-16).join(' › ');
  return wanderer.faults.map((fault) => `${seed}: ${lastSteps}\n${fault}`);
}

test('whatever people tap, no page breaks', async () => {
  const untilMs = Date.now() + minutes * 60_000;
  const faults = await Promise.all(seeds.map((seed) => faultsOn(seed, untilMs)));
  expect(faults.flat().join('\n\n')).toBe('');
}, 3_600_000);

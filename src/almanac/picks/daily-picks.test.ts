/*
 * Runs the packaged libraries through real casts, over a year and at chosen moments, and tests the
 * facts of a day separately. Casts made by the shared helper have a fixed seed and offset, so they
 * come out the same on each run. Signs already cast are handed back as history, which is what puts
 * the cooldown to the test.
 */
import { readFileSync } from 'node:fs';
import { describe, expect, it } from 'vitest';
import { parseActionLibrary } from '#backend/packs/action-library.ts';
import { parseQuestionLibrary } from '#backend/packs/question-library.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import { castScenes } from '#signs/engine/scenes.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { recentActionHistory } from '#store/readings/sign-history.ts';
import { attachDailyActions } from './attach-daily-actions.ts';
import { bucketAt, hemisphereForZone, regionForZone, seasonFor } from './day-facts.ts';
import type { ActionGap } from './select-daily-actions.ts';

const packaged = (path: string): string =>
  readFileSync(new URL(`../../../assets/packs/${path}/zh-Hans.json`, import.meta.url), 'utf8');

const packs = {
  library: parseActionLibrary(packaged('actions/v2')),
  eveningLibrary: parseQuestionLibrary(packaged('questions/v1')),
};
const seedId = '00000000-0000-4000-8000-000000000000';
const conditions: Readonly<Record<string, readonly string[]>> = {
  travel: ['outdoor'],
  family: ['child', 'companion'],
};

interface Cast {
  readonly scene?: string;
  readonly zone?: string;
  readonly history?: readonly SignResult[];
  readonly gaps?: ActionGap[];
}

function castAt(instantMs: number, { scene = 'daily', zone, history = [], gaps }: Cast = {}) {
  // Only the label follows `zone`. The offset stays at 480 minutes, so the hours in these tests
  // are UTC plus 8.
  const request = castingRequest({
    instantMs,
    tzOffsetMinutes: 480,
    tzLabel: zone ?? 'Asia/Shanghai',
    scene,
    conditions: conditions[scene] ?? [],
  });
  return attachDailyActions(request, seedId, packs, {
    history: recentActionHistory(history, instantMs),
    reportGaps: (selection) => gaps?.push(...selection.gaps),
  });
}

describe('the packaged library', () => {
  it.each(castScenes.map(({ key }) => key))('lasts a year of daily casts: %s', (scene) => {
    const cast: SignResult[] = [];
    const gaps: ActionGap[] = [];
    for (let day = 0; day < 365; day += 1) {
      // The hour moves on by 5 each day and wraps, so 24 days pass through all hours. Neighbouring
      // casts are 29 hours apart, or 5 when the hour wraps, as from 20 on day 4 to 1 on day 5.
      const instantMs = Date.UTC(2026, 0, 1, (day * 5) % 24) + day * msPerDay;
      // Signs further back than 31 casts are more than thirty days old at any of these hours, and
      // the digest would skip them anyway.
      cast.push(castAt(instantMs, { scene, history: cast.slice(-31), gaps }));
    }
    expect(cast.every(({ input }) => input.actionIds.length === 3)).toBe(true);
    // Only levels that begin this way fail the test; others may turn up within the year.
    expect(gaps.filter(({ level }) => /^(relax|empty|constraints)/.test(level))).toEqual([]);
    const repeated = cast.flatMap(({ input }, day) => {
      // Day 40 is compared with days 11 to 39. The cast 30 days back is left out, since with the
      // shifting hours it can be over 30 days old and its cards free again.
      const before = cast.slice(Math.max(0, day - 29), day).flatMap((sign) => sign.input.actionIds);
      return input.actionIds.filter((id) => before.includes(id));
    });
    expect(repeated).toEqual([]);
  });

  it('speaks every language that it covers, on every card', () => {
    const texts = [...packs.library!.cards, ...packs.eveningLibrary!.questions].map(
      ({ text }) => text,
    );
    for (const languageTag of ['zh-Hans', 'zh-Hant', 'en', 'ja']) {
      const spoken = texts.map((text) => text[languageTag]?.trim());
      expect(spoken.every(Boolean)).toBe(true);
      // No two texts may be alike within a language, which also catches a card copied without
      // being rewritten.
      expect(new Set(spoken).size).toBe(texts.length);
    }
  });

  it('lists the company that a text speaks of among its needs', () => {
    for (const { text, needs } of packs.library!.cards) {
      for (const need of ['companion', 'child']) {
        const named = Object.values(text).some((words) => words.includes(`{${need}}`));
        // This holds in one direction only: a card may need company without naming it in the text.
        expect(!named || needs.includes(need)).toBe(true);
      }
    }
  });
});

describe('a cast', () => {
  it('repeats itself, but not for another person', () => {
    const noon = Date.UTC(2026, 4, 4, 4);
    const actionsOf = (seed: string) =>
      attachDailyActions(castingRequest({ instantMs: noon }), seed, packs).input.actionIds;
    expect(actionsOf(seedId)).toEqual(actionsOf(seedId));
    expect(actionsOf(seedId)).not.toEqual(actionsOf('5f0c6a2e-6f4b-4c53-9d38-3c8f0c1a2b3d'));
  });

  it('begins with the body by day and with the mind at night', () => {
    // Taking off the 8 hours turns a local hour into UTC: 10 o'clock is 02:00 and falls into the
    // day, 20 is 12:00 and falls into the night.
    const slotsAt = (hour: number) =>
      castAt(Date.UTC(2026, 4, 4, hour - 8)).input.actionIds.map(
        (id) => packs.library!.cardsById.get(id)!.slot,
      );
    expect(slotsAt(10)).toEqual(['body', 'task', 'mind']);
    expect(slotsAt(20)).toEqual(['mind', 'body', 'task']);
  });

  it('gives one action to the day: a new term, or a festival', () => {
    // Months count from 0: these are 22 December and 25 September, both at 10:00 by the fixed
    // offset.
    expect(castAt(Date.UTC(2026, 11, 22, 2)).input.actionIds).toContain('st22');
    expect(castAt(Date.UTC(2026, 8, 25, 2)).input.actionIds).toContain('fd10');
  });

  it('keeps the northern winter away from the south', () => {
    // The same instant as the new term above; only the zone label differs.
    const sydney = castAt(Date.UTC(2026, 11, 22, 2), { zone: 'Australia/Sydney' });
    expect(sydney.input.actionIds.filter((id) => id.startsWith('st'))).toEqual([]);
  });

  it('falls back on the built-in actions without a library', () => {
    // Empty packs give neither a library nor a question, so this is the sign of the first
    // computation.
    const sign = attachDailyActions(castingRequest({ instantMs: 0 }), seedId, {});
    expect(sign.input.actionRule).toBeUndefined();
    expect(sign.content.actions).toHaveLength(3);
  });
});

describe('facts of a day', () => {
  // The blanks around the first name check the trimming. The last zone lies under `America/`, but
  // its city isn't in the pattern.
  it.each([
    [' Asia/Shanghai ', 'CN'],
    ['America/New_York', 'US'],
    ['America/Indiana/Indianapolis', undefined],
  ])('%s lies in %s', (zone, region) => expect(regionForZone(zone)).toBe(region));

  // Darwin has to be found in the equatorial set before the `Australia/` prefix claims it for the
  // south. Accra is in no table and stays unknown.
  it.each([
    ['Australia/Darwin', 'equatorial'],
    ['Australia/Sydney', 'south'],
    ['America/Argentina/Buenos_Aires', 'south'],
    ['Europe/Lisbon', 'north'],
    ['Africa/Accra', undefined],
  ])('%s lies in the %s', (zone, half) => expect(hemisphereForZone(zone)).toBe(half));

  it('turns the seasons around in the south', () => {
    expect(seasonFor('north', 315)).toBe('spring');
    // Just short of the boundary: 314.9 - 315 wraps to 359.9, in the last quarter of the circle.
    expect(seasonFor('north', 314.9)).toBe('winter');
    expect(seasonFor('south', 315)).toBe('autumn');
    expect(seasonFor('equatorial', 315)).toBeUndefined();
  });

  it('parts the day', () => {
    // 24 wraps to midnight and -1 to 23:00, so both belong to the night.
    const hours = [4.99, 5, 9, 17, 19, 24, -1];
    const parts = ['night', 'dawn', 'day', 'dusk', 'night', 'night', 'night'];
    expect(hours.map((hour) => bucketAt(hour * 60))).toEqual(parts);
  });
});

/*
 * Times the parsing of the action pack and a single cast with a month of history behind it. The
 * month is cast while the module loads, outside the timed runs, and in order, because each day's
 * picks depend on the signs before it.
 */
import { readFileSync } from 'node:fs';
import { parseActionLibrary } from '#backend/packs/action-library.ts';
import { castingRequest } from '#signs/engine/casting-request.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { recentActionHistory } from '#store/readings/sign-history.ts';
import { attachDailyActions } from './attach-daily-actions.ts';

const file = new URL('../../../assets/packs/actions/v2/zh-Hans.json', import.meta.url);
const text = readFileSync(file, 'utf8');
const packs = { library: parseActionLibrary(text) };

const month: SignResult[] = [];
for (let day = 0; day < 30; day += 1) {
  // Months count from 0, so the loop covers the thirty days of April, and the timed cast falls on
  // the day after.
  const instantMs = Date.UTC(2026, 3, 1 + day, 4);
  const history = recentActionHistory(month, instantMs);
  month.push(attachDailyActions(castingRequest({ instantMs }), '', packs, { history }));
}
const today = castingRequest({ instantMs: Date.UTC(2026, 4, 1, 4) });
const history = recentActionHistory(month, today.instantMs);

export default [
  { name: 'read the action pack', run: () => void parseActionLibrary(text) },
  {
    name: "a cast with the day's picks, after 30 days of casts",
    run: () => void attachDailyActions(today, '', packs, { history }),
  },
];

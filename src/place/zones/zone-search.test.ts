/*
 * Runs `zoneMatcher` over the whole name table, with the offsets that the time zone database gives
 * for an instant, and compares the ids that are left.
 */
import { beforeAll, expect, test } from 'vitest';
import { ensureTimeZoneDatabase, lookupTimeZone, periodAt } from '#calendar/time-zones.ts';
import { zoneNameTable } from '#l10n/words/zone-name-table.ts';
import { zoneMatcher } from './zone-search.ts';

// `found` looks zones up in the database, which has to be there before the first test.
beforeAll(ensureTimeZoneDatabase);

/**
 * One instant on each side of the change to summer time: London is at +00:00 in January and at
 * +01:00 in July.
 */
const january = Date.UTC(2026, 0, 15);
const july = Date.UTC(2026, 6, 15);

function found(query: string, instantMs: number): string[] {
  const isMeant = zoneMatcher(query);
  return zoneNameTable
    .map(({ id }) => id)
    .filter((id) => isMeant(id, periodAt(lookupTimeZone(id)!, instantMs).offsetMinutes));
}

// `−3：30` has a typographic minus and a wide colon, and means -(3 * 60 + 30) = -210 minutes. `15`
// is above the 14 hours allowed for an offset, so it is sought as a name and finds nothing.
test.each([
  ['+0530', january, ['Asia/Kolkata', 'Asia/Colombo']],
  ['UTC+5:30', january, ['Asia/Kolkata', 'Asia/Colombo']],
  ['−3：30', january, ['America/St_Johns']],
  [
    '+01:00',
    july,
    ['Europe/London', 'Europe/Dublin', 'Europe/Lisbon', 'Africa/Casablanca', 'Africa/Lagos'],
  ],
  ['gmt', january, ['UTC']],
  ['15', january, []],
  ['臺北', january, ['Asia/Taipei']],
  ['東京', january, ['Asia/Tokyo']],
  ['京', january, ['Asia/Tokyo', 'Asia/Shanghai']],
  ['Kiev', january, ['Europe/Kyiv']],
  ['São Paulo', january, ['America/Sao_Paulo']],
  ['new york', january, ['America/New_York']],
  ['san', january, ['America/Los_Angeles', 'America/Santiago']],
])('%s finds the zones meant', (query, instantMs, ids) => {
  // Sorted on both sides, as the order of the table doesn't matter here.
  expect(found(query, instantMs).toSorted()).toEqual(ids.toSorted());
});

test('a number without a sign means both sides of UTC', () => {
  expect(found('8', january)).toEqual(
    expect.arrayContaining(['Asia/Shanghai', 'America/Los_Angeles']),
  );
  // Without a sign, 480 is compared with the absolute offset, which lets in Los Angeles at -480;
  // with a plus it isn't.
  expect(found('+8', january)).not.toContain('America/Los_Angeles');
  expect(found(' ', january)).toHaveLength(zoneNameTable.length);
});

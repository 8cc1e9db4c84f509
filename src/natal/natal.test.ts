/*
 * Checks what a draft keeps, when it may be saved and to which account, and which notes about the
 * year's beginning go with a birth. Each test gets a store in memory and a clock that stands
 * still, and works through the draft's own setters and save. The notes are compared as text in the
 * reader's language.
 */
import { beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import type { LocaleName } from '#l10n/locales.ts';
import { natalEntry } from '#store/birth/natal-entry.ts';
import { NatalStore } from '#store/birth/natal-store.ts';
import { memoryDevice } from '#store/stores.fixture.ts';
import { type DraftServices, NatalDraft } from './natal-draft.ts';
import { draftNote, yearBoundaryNote } from './year-notes.ts';

beforeAll(ensureTimeZoneDatabase);

/**
 * Filled anew before each test, so no birth, setting or account carries over. The sound has just
 * the one method that save calls.
 */
let services: DraftServices;
/**
 * Standing still, the clock makes updatedAt predictable: 1000 unless a kept birth is as late or
 * later.
 */
const nowMs = 1000;
beforeEach(async () => {
  const device = await memoryDevice();
  const { settings } = await device.start();
  const platform = { ...device.platform, clock: { now: () => nowMs } };
  services = {
    settings,
    platform,
    natal: new NatalStore(settings),
    sound: { selectionHaptic() {} } as DraftServices['sound'],
  };
});

const newDraft = () => new NatalDraft(services, { editExisting: false });

describe('a draft', () => {
  it('is born where the user lives, unless it says otherwise', async () => {
    // The draft also has year, month and the rest as undefined, which toEqual passes over.
    expect(newDraft().fields).toEqual({ timezone: 'UTC' });
    await services.settings.putSetting('homeTimezone', 'Asia/Calcutta');
    // Needs a new draft, as the zone is chosen in the constructor. The setting holds an old alias,
    // which comes out under its canonical name.
    expect(newDraft().fields.timezone).toBe('Asia/Kolkata');
  });

  it('keeps only what its precision allows', async () => {
    const draft = newDraft();
    draft.setBirthCity({ id: 7, zone: 'Asia/Urumqi', longitude: 87.6 });
    // An hour without a day: the draft holds it, but the entry is cut down to year and month,
    // without zone or birthplace.
    draft.setDialSelection({ year: 1990, month: 5, hour: 8 });
    expect(await draft.save()).toBe(true);
    expect(services.natal.entry).toEqual(natalEntry({ year: 1990, month: 5, updatedAt: 1000 }));

    // The city chosen at the start was left out of the first entry but never left the draft, so it
    // returns once there is a day.
    draft.setDialSelection({ year: 1990, month: 5, day: 12, hour: 7 }, { minute: 25 });
    await draft.save();
    expect(services.natal.entry).toMatchObject({
      ...{ day: 12, hour: 7, minute: 25, timezone: 'Asia/Shanghai' },
      birthplace: { cityId: 7, lonE2: 8760 },
    });
  });

  it('loses its minute with its hour, not with its day', () => {
    const draft = newDraft();
    let changes = 0;
    draft.listen(() => changes++);
    const date = { year: 1990, month: 5, day: 12 };
    draft.setDialSelection({ ...date, hour: 7 }, { minute: 25 });
    draft.setDialSelection({ ...date, day: 13, hour: 7 });
    // Repeats the selection before it. No field differs, so listeners aren't told, and the count
    // stays at 2.
    draft.setDialSelection({ ...date, day: 13, hour: 7 });
    expect(draft.fields.minute).toBe(25);
    expect(changes).toBe(2);
    // No minute is given and the hour goes from 7 to 9, so the 25 is not carried over.
    draft.setDialSelection({ ...date, hour: 9 });
    expect(draft.fields.minute).toBeUndefined();
  });

  it('is later than what it replaces, though the clock says otherwise', async () => {
    // Kept at 5000 while the clock says 1000: save takes the larger of 1000 and 5000 + 1. The sync
    // flag is carried over from the kept birth.
    await services.natal.setEntry(natalEntry({ year: 1990, updatedAt: 5000, sync: true }));
    const draft = new NatalDraft(services, { editExisting: true });
    draft.setDialSelection({ year: 1991 });
    await draft.save();
    expect(services.natal.entry).toMatchObject({ year: 1991, updatedAt: 5001, sync: true });
  });

  it('goes to the account in which it was begun, though its session has ended', async () => {
    const { settings, natal } = services;
    settings.setCurrentScope('lin');
    // The draft notes its account here, on construction; the changes of scope that follow must not
    // redirect the save.
    const draft = newDraft();
    draft.setDialSelection({ year: 1990 });
    settings.setCurrentScope(undefined);
    await draft.save();
    expect(natal.entry).toBeUndefined();
    settings.setCurrentScope('wu');
    expect(natal.entry).toBeUndefined();
    settings.setCurrentScope('lin');
    expect(natal.entry).toMatchObject({ year: 1990 });

    settings.noteDeleted('lin');
    // A deleted account makes save fail with an error, unlike the quiet false for a draft that has
    // nothing to save.
    await expect(draft.save()).rejects.toThrow('deleted');
  });

  it('is not saved twice at once, nor without a chart', async () => {
    const draft = newDraft();
    expect(await draft.save()).toBe(false);
    draft.setDialSelection({ year: 1990 });
    // The first call sets its flag before it first awaits, so the second, begun in the same turn,
    // finds it and returns false.
    expect(await Promise.all([draft.save(), draft.save()])).toEqual([true, false]);
    // February 30 makes an entry but no chart, so it is refused, and the year saved before stays
    // as it was.
    draft.setDialSelection({ year: 1990, month: 2, day: 30 });
    expect(await draft.save()).toBe(false);
    expect(services.natal.entry?.month).toBeUndefined();
  });
});

describe('the note', () => {
  const noteOn = (date: string, locale: LocaleName = 'en') => {
    // Splits at anything but digits: "1984-02-04T23" gives 1984, 2, 4 and 23, and the minute stays
    // undefined. A shorter date leaves more of them out, which is how the tables set the
    // precision.
    const [year = 0, month, day, hour, minute] = date.split(/\D/).map(Number);
    const draft = newDraft();
    draft.setTimeZone('Asia/Shanghai');
    draft.setDialSelection({ year, month, day, hour }, { minute });
    const text = textInNode(locale);
    const { chart } = draft;
    return {
      draft: draftNote(draft, text),
      page: chart && yearBoundaryNote(text, chart, { withYearOnly: true }),
    };
  };

  // The year turns at 23:19 on 4 February 1984 in the draft's zone. The day alone can't settle it,
  // hour 8 is before it, hour 23 is estimated at 23:00 and so also before, and 23:30 is after.
  it.each([
    ['1984', ''],
    ['1984-02', 'Add the day to determine the year.'],
    ['1984-02-30', 'This date is out of range.'],
    ['1984-02-04', 'Add your birth hour to determine the year.'],
    ['1984-02-04T08', 'You were born before it.'],
    ['1984-02-04T23', 'The estimate at 23:00 falls before it.'],
    ['1984-02-04T23:30', 'You were born after it.'],
    ['1984-05-12', ''],
  ])('while %s is entered', (date, expected) => {
    // An empty text is contained in any string, so it would match every note; the pattern demands
    // that the note really is empty.
    expect(noteOn(date).draft).toMatch(expected === '' ? /^$/ : expected);
  });

  // These need a chart, since toMatch fails on undefined. One birth is read in several languages
  // because the note depends on the reader: for 10 February 1996 the Japanese one is empty.
  it.each<[string, LocaleName, string]>([
    ['1984', 'en', 'Births in January or early February'],
    ['2000-02-01T08', 'en', 'Year of Jǐmǎo, Rabbit, 1 White Water'],
    ['1996-02-10T12', 'en', 'Year of the Boar by the lunisolar calendar.'],
    ['1996-02-10T12', 'de', 'Bǐngzǐ, Ratte, 4\u00a0· Kieferngrün\u00a0· Holz'],
    ['1996-02-10T12', 'ja', ''],
    ['1984-02-04T08', 'id', 'pukul 23.19'],
  ])('of one born on %s, for readers of %s', (date, locale, expected) => {
    expect(noteOn(date, locale).page).toMatch(expected === '' ? /^$/ : expected);
  });
});

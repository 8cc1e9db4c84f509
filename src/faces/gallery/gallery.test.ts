/*
 * Checks the gallery's logic without a browser: which samples are offered, how a birth is read,
 * what files are called, how wide the phones are and how saving ends. Moments are built from clock
 * readings and an offset, so results don't depend on when or where the tests run. The saving tests
 * share `openSaving`, which puts fakes around a real `WallpaperSaving`. Toasts and the usage log
 * are shared by the whole module, so the former are emptied at each opening and each test stops
 * its own log sink.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { ValueNotifier } from '#base/notifier.ts';
import { addUsageSink } from '#base/usage-log.ts';
import { instantOfReading, readingOn } from '#calendar/clock-reading.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { textInNode } from '#l10n/build/text-in-node.ts';
import type { WallpaperSaveResult } from '#platform/wallpapers.ts';
import { birthWallpaperItemOf, wallpaperPresets } from '#services/wallpaper-args.ts';
import { type NatalEntry, natalEntry } from '#store/birth/natal-entry.ts';
import { toasts } from '#ui/sheets/toast.ts';
import type { WallpaperImage } from '../wallpaper/render-wallpaper.ts';
import type { WallpaperMoment, WallpaperRenderRequest } from '../wallpaper/wallpaper-request.ts';
import { birthRequestOf } from './birth-wallpaper.ts';
import { wallpaperExportFileName } from './file-name.ts';
import { previewFrameWidth } from './frame-size.ts';
import { presetVariantsFor } from './preset-variants.ts';
import { type ScreenPair, WallpaperSaving } from './wallpaper-saving.ts';

// Births below are read by the clocks of named zones, for which the database has to be ready
// first.
beforeAll(ensureTimeZoneDatabase);

const text = textInNode('en');
/**
 * Minutes east of UTC, nine hours.
 */
const tokyo = 540;

/**
 * Turns a local reading into an instant: 17:40 at 540 minutes is 08:40 UTC. Months count from 1.
 * There is no `offsetAt`, so such a moment knows a single offset.
 */
const momentOn = (
  [year, month, day, hour, minute]: readonly [number, number, number, number, number],
  offsetMinutes: number,
): WallpaperMoment => ({
  instantMs: instantOfReading(readingOn({ year, month, day }, hour, minute), offsetMinutes),
  offsetMinutes,
});

/**
 * A style that no preset has gives undefined despite the type, and the test then fails where the
 * preset is used.
 */
const presetOf = (style: string) => wallpaperPresets.find((preset) => preset.style === style)!;

const offered = (style: string, now: WallpaperMoment) =>
  presetVariantsFor(presetOf(style), now, text).map(({ presetId }) => presetId);

// The order of the samples is part of what is expected, since they are compared as one text. On
// the same day style b starts with B09 at 08:10, but with B03 at 20:30.
test.each([
  ['b', [2026, 12, 31, 8, 10], 'B09 B03 B05 B01'],
  ['b', [2026, 12, 31, 20, 30], 'B03 B05 B01 B07'],
  ['h', [2026, 10, 10, 12, 0], 'H10 H01 H06 H03'],
  ['d', [2026, 9, 25, 12, 0], 'D08 D02 D05 D10'],
  ['g', [2026, 9, 25, 17, 40], 'G04 G09 G01 G10'],
] as const)('of style %s at %j the samples %s are offered', (style, at, ids) => {
  expect(offered(style, momentOn(at, 480)).join(' ')).toBe(ids);
});

test('every sample can be offered in every preset', () => {
  const now = momentOn([2026, 3, 1, 1, 30], 60);
  // The style goes along as the message, as a failure inside the loop wouldn't tell otherwise
  // which preset it was.
  for (const preset of wallpaperPresets)
    expect(presetVariantsFor(preset, now, text), preset.style).toHaveLength(4);
});

// The user is at 120 minutes in 2027. The sample of h is the one whose instant is fixed but whose
// clock isn't: 20:47 at 480 minutes is 12:47 UTC, half an hour after the term began, and the user
// reads it as 14:47.
test('samples keep their hours and dates for everybody, but terms their instant in this year', () => {
  const now = momentOn([2027, 5, 1, 9, 0], 120);
  const first = (style: string) => presetVariantsFor(presetOf(style), now, text)[0]!.moment;
  // Keeps its hour on the user's own clock and takes today's date.
  expect(first('b')).toEqual(momentOn([2027, 5, 1, 20, 0], 120));
  // Keeps the offset of Tokyo as well, so 17:40 there is 08:40 UTC wherever the user is.
  expect(first('g')).toEqual(momentOn([2027, 5, 1, 17, 40], tokyo));
  // Keeps its whole date, and so stays in 2026 although the present is in 2027.
  expect(first('l')).toEqual(momentOn([2026, 2, 17, 7, 10], 120));
  // 寒露 begins at 20:17 in Beijing.
  expect(first('h')).toEqual({ ...momentOn([2027, 10, 8, 20, 47], 480), offsetMinutes: 120 });
});

/**
 * The offset deliberately disagrees with the id: a result of 60 can only have come from
 * `offsetMinutesAt`.
 */
const device = { id: 'UTC', offsetMinutesAt: () => 60, abbreviationAt: () => '' };
const moment = momentOn([2026, 10, 8, 17, 40], tokyo);

test('a birth is told by the clocks of its time', () => {
  const meOf = (timezone: string, time: Partial<NatalEntry> = {}) => {
    // `time` is spread last, so a case can add an hour and a minute to the same day.
    const when = { year: 1988, month: 7, day: 23, timezone, ...time };
    const birth = birthWallpaperItemOf(natalEntry(when))!;
    const picture = { text, moment, skin: 'ink', style: 'a', device } as const;
    // No place is given, so the expected offsets have to come from the birth's zone or from the
    // device.
    return birthRequestOf(birth, { ...picture, placeAt: () => undefined })?.me;
  };
  // Without an hour, noon stands in and `isHourKnown` says so.
  expect(meOf('Asia/Tokyo')).toMatchObject({
    offsetMinutes: 540,
    hour: 12,
    isHourKnown: false,
  });
  // In summer time.
  expect(meOf('Asia/Shanghai', { hour: 8, minute: 45 })).toMatchObject({
    ...{ offsetMinutes: 540, hour: 8, minute: 45, isHourKnown: true },
  });
  // A birth without a zone is read by the device's clock.
  expect(meOf('')?.offsetMinutes).toBe(60);
  // Year and month aren't enough: without a day there is no wallpaper of a birth.
  expect(birthWallpaperItemOf(natalEntry({ year: 1988, month: 7 }))).toBeUndefined();
});

/**
 * The request that the cases below change one by one; by itself it is a live picture on the lock
 * screen.
 */
const live: WallpaperRenderRequest = {
  ...{ style: 'h', screen: 'lock', moment, skin: 'ink', locale: 'en' },
};
const me = { year: 1990, month: 5, day: 12, hour: 8, minute: 0, isHourKnown: true } as const;

// A live picture is named by its local date and time, here 17:40 in Tokyo and not 08:40 UTC. A
// sample has its id instead, and a birth just "me", so its date doesn't get into the name. Where a
// request has both a sample and a birth, the sample's id wins.
test.each([
  [{}, 'tessavel-h-20261008-1740-lock.png'],
  [{ presetId: 'H09', screen: 'home' }, 'tessavel-h-h09-home.png'],
  [{ style: 'n', me: { ...me, offsetMinutes: 480 } }, 'tessavel-n-me-lock.png'],
  [
    { style: 'f', presetId: 'F01', me: { ...me, offsetMinutes: 480, hasBadge: true } },
    'tessavel-f-f01-lock.png',
  ],
] as const)('the file of %j is called %s', (change, name) => {
  expect(wallpaperExportFileName({ ...live, ...change })).toBe(name);
});

test.each([
  [{ width: 360, height: 800 }, { top: 24, bottom: 16 }, 163, 158],
  [{ width: 1280, height: 800 }, { top: 24, bottom: 0 }, 204, 193.85],
  [{ width: 844, height: 390 }, { top: 0, bottom: 0 }, 163, 120],
])('on a page of %j two phones have their room', (page, { top, bottom }, controls, width) => {
  const padding = { left: 0, right: 0, top, bottom };
  // One digit of precision lets the width be off by less than 0.05, as it needn't be a whole
  // number.
  expect(previewFrameWidth(page, padding, controls)).toBeCloseTo(width, 1);
});

/**
 * The lock screen comes first, and the files are expected in the same order.
 */
const pair: ScreenPair = [live, { ...live, screen: 'home' }];

/**
 * Each call of `saveToGallery` takes the next of `answers`, so a test lists as many as it expects
 * saves. With `hasAllLetters` false, each rendered picture reports missing letters.
 */
function openSaving(answers: readonly WallpaperSaveResult[], hasAllLetters = true) {
  const logged: object[] = [];
  const stop = addUsageSink((_, fields) => logged.push(fields));
  const render = vi.fn(async () => {
    return { bitmap: { close: vi.fn() }, hasAllLetters } as unknown as WallpaperImage;
  });
  // A copy, because `shift` empties it and the caller's list is read-only.
  const left = [...answers];
  const saveToGallery = vi.fn(async (_: readonly File[]) => left.shift()!);
  // Setting wallpapers is unsupported here, which leaves saving to the gallery as the way out.
  const wallpapers = {
    isSupported: async () => false,
    apply: async () => 'unsupported' as const,
    openAppSettings: async () => {},
    saveToGallery,
  };
  const lifecycle = { state: new ValueNotifier('resumed' as const) };
  // An object and not a plain flag, so that a test can change it while a save is under way and
  // `isLeft` sees the new value.
  const page = { isLeft: false };
  const saving = new WallpaperSaving({
    platform: { wallpapers, lifecycle },
    render,
    // An empty file will do, as the tests look at names and counts but not at the pictures.
    encode: async () => new Blob(),
    rest: async () => {},
    isLeft: () => page.isLeft,
  });
  toasts.value = [];
  // Toasts hold functions of the language instead of finished words, so each one is called with
  // the English texts.
  const told = () =>
    toasts.value.map(({ message }) => (message as (words: typeof text) => string)(text));
  const save = () => saving.save({ pair, usageName: 'H', text });
  return { page, saving, save, render, saveToGallery, told, logged, stop };
}

// Closing the share sheet is logged as a cancel but says nothing on screen; "untouched" leaves
// neither a toast nor a log entry.
test.each([
  ['savedWithoutAlbum', ['Both pictures saved'], 'ok'],
  ['dismissed', [], 'cancel'],
  ['untouched', [], undefined],
  ['failed', ['Couldn’t save to Photos. Try again later.'], 'fail'],
] as const)('when saving ends as "%s", people read %j', async (answer, words, outcome) => {
  const { save, saveToGallery, told, logged, stop } = openSaving([answer]);
  await save();
  stop();
  // Both files go out in a single call, so the first argument of the first call holds the pair.
  const names = saveToGallery.mock.calls[0]![0].map(({ name }) => name);
  expect(names).toEqual(['tessavel-h-20261008-1740-lock.png', 'tessavel-h-20261008-1740-home.png']);
  expect(told()).toEqual(words);
  expect(logged).toMatchObject(outcome ? [{ preset: 'H', outcome }] : []);
});

test('files made ahead are taken, and one tap at a time counts', async () => {
  const { saving, save, render, saveToGallery, stop } = openSaving(['dismissed', 'dismissed']);
  await saving.prepare(pair, new AbortController().signal);
  // Started together, these two count as one save. With the one after them that makes two calls
  // for two answers, while `render` stays at the two pictures that `prepare` made.
  await Promise.all([save(), save()]);
  await save();
  stop();
  expect(render).toHaveBeenCalledTimes(2);
  expect(saveToGallery).toHaveBeenCalledTimes(2);
});

test('a picture without all its letters is not saved, and who has left hears nothing', async () => {
  // No answers are needed, since none of the three saves below may get as far as the gallery.
  const { page, saving, save, saveToGallery, told, stop } = openSaving([], false);
  await save();
  expect(told()).toEqual([text('networkOfflineRetry')]);
  toasts.value = [];
  // The save has to start before the flag changes, so that the page is left in the middle of the
  // work.
  const late = save();
  page.isLeft = true;
  await late;
  // The flag is taken back so that in the next save `close` alone has to keep it silent.
  page.isLeft = false;
  const later = save();
  saving.close();
  await later;
  stop();
  expect(saveToGallery).not.toHaveBeenCalled();
  expect(told()).toEqual([]);
});

/*
 * Checks births on their way from typed fields to key, kept text, chart and store. The tables use
 * born to write a partly known birth as a short text. The store tests each start a fresh memory
 * device, switch between guest and accounts through the current scope, and make a second
 * NatalStore over the same settings to see what was really kept.
 */
import { beforeAll, describe, expect, it } from 'vitest';
import { formatHourMinute } from '#calendar/clock-reading.ts';
import type { DayPolicy } from '#calendar/pillars.ts';
import { ensureTimeZoneDatabase } from '#calendar/time-zones.ts';
import { memoryDevice } from '../stores.fixture.ts';
import { computeNatalChart } from './natal-chart.ts';
import { type NatalEntry, natalEntry, natalEntryText, parseNatalEntry } from './natal-entry.ts';
import { natalKey, natalPrecision } from './natal-key.ts';
import { NatalStore } from './natal-store.ts';

// Keys, precision checks and charts look up zones, so the database has to be there first. The
// entries in the tables are built earlier, while tests are collected; that works because
// natalEntry only fills in fields.
beforeAll(ensureTimeZoneDatabase);

/** 1984-02-04T23:30, or as much of it as is known. */
function born(text: string, timezone?: string, fields: Partial<NatalEntry> = {}): NatalEntry {
  // Splitting at whatever isn't a digit gives up to five numbers in a fixed order, and those that
  // are missing stay undefined: 1984-03 gives a year and a month. The default of 0 only satisfies
  // the type of year. The other fields are spread last and win.
  const [year = 0, month, day, hour, minute] = text.split(/\D/).map(Number);
  return natalEntry({ year, month, day, hour, minute, timezone, ...fields });
}

describe('a birth', () => {
  // The minute doesn't reach the key: 05:40 becomes T05. Older zone names turn into their
  // canonical ones, so one birth can't get two keys by the spelling of its zone.
  it.each([
    ['1984', undefined, 'y', '1984'],
    ['1984-03', undefined, 'ym', '1984-03'],
    ['1984-03-07', 'Asia/Calcutta', 'ymd', '1984-03-07@Asia/Kolkata'],
    ['1920-03-07T05:40', 'Asia/Calcutta', 'ymdh', '1920-03-07T05@Asia/Kolkata'],
    ['2000-02-29', 'Etc/UTC', 'ymd', '2000-02-29@UTC'],
  ])('on %s is known by its key', (text, zone, precision, key) => {
    expect(natalPrecision(born(text, zone))).toBe(precision);
    expect(natalKey(born(text, zone))).toBe(key);
  });

  const zone = 'Asia/Shanghai';
  const city = (lonE2: number) => ({ birthplace: { cityId: 1, lonE2 } });
  // Two rows call natalEntry themselves, because born reads the fields in order and can't skip the
  // day or the month. The other gaps come from extra fields, such as a minute beside a bare month.
  it.each([
    ['a year before the calendar', born('1899'), '年份须为 1900–2100 整数，收到 1899'],
    ['an hour without a day', natalEntry({ year: 1990, hour: 8 }), '精度不连续：有时辰必有月日'],
    ['a day without a month', natalEntry({ year: 1990, day: 8 }), '精度不连续：有日期必有月份'],
    ['a thirteenth month', born('1990-13'), '月份须为 1–12 整数，收到 13'],
    ['a day that never was', born('1900-02-29', zone), '1900年2月最多只有 28 天'],
    ['no zone', born('1990-05-12', '  '), '到日及以上精度须提供有效 IANA 时区'],
    ['a zone nobody knows', born('1990-05-12', 'Mars/Base'), '未知时区: Mars/Base'],
    ['an hour too many', born('1990-05-12T24', zone), '时辰整点须为 0–23 整数，收到 24'],
    ['a minute without an hour', born('1990-05', zone, { minute: 5 }), '有分钟必有时辰'],
    ['a city without a day', born('1990-05', zone, city(0)), '出生城市须到日'],
    [
      'a city beyond the date line',
      born('1990-05-12', zone, city(18001)),
      '出生地经度须为 -18000…18000（×100），收到 18001',
    ],
  ])('is refused with %s', (_, entry, message) => {
    expect(() => natalPrecision(entry)).toThrow(message);
  });

  it('is kept with what is known of it, and read back', () => {
    const entry = born('1990-05-12T07:25', zone, { ...city(11640), updatedAt: 5 });
    // The whole text is compared, including the order of names, as isSameBirth also compares
    // births by this text.
    expect(natalEntryText(entry)).toBe(
      '{"version":"natal-key/1","year":1990,"month":5,"day":12,"hour":7,"minute":25,' +
        '"timezone":"Asia/Shanghai","enteredAs":"gregorian",' +
        '"birthplace":{"cityId":1,"lonE2":11640},"updatedAt":5,"sync":false}',
    );
    expect(parseNatalEntry(natalEntryText(entry))).toEqual(entry);
    expect(natalEntryText(born('1990', ''))).toBe(
      '{"version":"natal-key/1","year":1990,"enteredAs":"gregorian","updatedAt":0,"sync":false}',
    );
  });

  // A missing year, or one field of the wrong type, makes the whole text unreadable: an hour of
  // 7.5 loses the year as well.
  it.each(['', '[]', '{', '{"month":5}', '{"year":"1990"}', '{"year":1990,"hour":7.5}'])(
    'is none in %j',
    (text) => {
      expect(parseNatalEntry(text)).toBeUndefined();
    },
  );

  it('is read without a city that makes no sense', () => {
    // A null counts as unknown and is passed over, and a birthplace that can't be read is dropped
    // by itself. Neither costs the rest of the birth.
    expect(parseNatalEntry('{"year":1990,"month":null,"birthplace":{"cityId":"x"}}')).toMatchObject(
      { year: 1990, birthplace: undefined },
    );
  });
});

describe('a chart', () => {
  // The year turns at Lichun, which in 1984 fell between 23:00 and 23:30 on 4 February in
  // Shanghai: the first still belongs to 癸亥, the second to 甲子. With only the month known, February
  // counts for the new year. The row of 10 February 1996 lies after Lichun but before the lunar
  // new year.
  it.each([
    ['1990', '庚午', 'yearOnly'],
    ['1984-01', '癸亥', 'none'],
    ['1984-02', '甲子', 'none'],
    ['2000-02-01', '己卯', 'beforeLichunDay'],
    ['2000-02-01T08', '己卯', 'none'],
    ['1984-02-04', '癸亥', 'lichunDayNoHour'],
    ['1984-02-04T23:00', '癸亥', 'lichunDayWithHour'],
    ['1984-02-04T23:30', '甲子', 'lichunDayWithHour'],
    ['1996-02-10T12', '丙子', 'afterLichunBeforeLunarNewYear'],
    ['1996-03-10T12', '丙子', 'none'],
  ])('counts %s in the year %s', (text, pillar, note) => {
    const { yearPillar, yearDecision } = computeNatalChart(born(text, 'Asia/Shanghai'));
    expect([yearPillar.name, yearDecision.note]).toEqual([pillar, note]);
  });

  // Join writes an undefined pillar as nothing but keeps its space, so a birth without an hour
  // ends in one space and a bare year in three. Without a policy the chart falls back on its own
  // default.
  const pillars = (entry: NatalEntry, pillarDayPolicy?: DayPolicy) => {
    const chart = computeNatalChart(entry, pillarDayPolicy && { pillarDayPolicy });
    const { yearPillar, monthPillar, dayPillar, hourPillar } = chart;
    return [yearPillar, monthPillar, dayPillar, hourPillar].map((pair) => pair?.name).join(' ');
  };
  // The row of 1903 takes the historical clock, and midnight is its hardest moment: an instant
  // only seconds too early would fall on the day before and change the day pillar.
  it.each([
    [
      'a midnight on an old clock',
      born('1903-05-05T00:00', 'Asia/Singapore'),
      '癸卯 丙辰 癸巳 壬子',
    ],
    ['a late hour', born('1990-05-12T23:30', 'Asia/Shanghai'), '庚午 辛巳 丁丑 庚子'],
    ['a day', born('1990-05-12', 'Asia/Shanghai'), '庚午 辛巳 丁丑 '],
    ['a year', born('1990'), '庚午   '],
  ])('has the pillars of %s', (_, entry, expected) => {
    expect(pillars(entry)).toBe(expected);
  });

  it('begins the day at 23:00 for those who want it so', () => {
    // The same late hour as in the table above. Moving the day on from 丁丑 to 戊寅 changes the hour
    // from 庚子 to 壬子 too, as the stem of the hour follows from that of the day.
    const entry = born('1990-05-12T23:30', 'Asia/Shanghai');
    expect(pillars(entry, 'zi_23')).toBe('庚午 辛巳 戊寅 壬子');
  });

  it('follows the Sun at the birthplace', () => {
    // 87.60° east is 32.4° west of the zone's meridian of 120°, which at four minutes a degree
    // makes about 130 minutes. That takes 01:20 back to about 23:10 on the day before, and the
    // equation of time adds the last two minutes.
    const birthplace = { cityId: 1, lonE2: 8760 };
    const chart = computeNatalChart(born('1995-06-01T01:20', 'Asia/Shanghai', { birthplace }));
    expect(chart).toMatchObject({
      clock: 'apparent_solar',
      dayPillar: { name: '壬戌' },
      hourPillar: { name: '庚子' },
      civilDayPillar: { name: '癸亥' },
      civilHourPillar: { name: '癸丑' },
      doubleHourName: '子时',
    });
    expect(formatHourMinute(chart.apparentWallTime!)).toBe('23:12');
  });

  it('can do without the lunar calendar, but not for a hexagram', () => {
    // This day comes before Lichun, so its year is 1899, where no lunar year is found. A day alone
    // has no hexagram and gets its chart; with an hour the hexagram needs the lunar date, and the
    // whole chart fails.
    const { yearDecision } = computeNatalChart(born('1900-01-15', 'Asia/Shanghai'));
    expect(yearDecision).toMatchObject({ year: 1899, lunarYear: undefined });
    expect(() => computeNatalChart(born('1900-01-15T08', 'Asia/Shanghai'))).toThrow('农历换算失败');
  });
});

describe('the store', () => {
  const entry = born('1990-05-12T23:30', 'Asia/Shanghai');

  it('keeps one birth for each account, and tells when it changes', async () => {
    const { settings } = await (await memoryDevice()).start();
    const store = new NatalStore(settings);
    const seen: (string | undefined)[] = [];
    store.listen(() => seen.push(store.chart?.dayPillar?.name));
    await store.setEntry(entry);
    settings.setCurrentScope('a1');
    await store.setEntry(born('1984'));
    settings.setCurrentScope(undefined);
    await settings.putSetting('pillarDayPolicy', 'zi_23');
    // In order: the guest's birth is set; a1 signs in and is given it; a1 enters a bare year,
    // which has no day pillar; the guest is back with its own birth untouched; the day now begins
    // at 23:00.
    expect(seen).toEqual(['丁丑', '丁丑', undefined, '丁丑', '戊寅']);
    expect(new NatalStore(settings).entry).toEqual(entry);
    await store.clear();
    expect(new NatalStore(settings).entry).toBeUndefined();
  });

  it('lets an account have what its guest corrects, unless it has changed the birth itself', async () => {
    const { settings } = await (await memoryDevice()).start();
    const store = new NatalStore(settings);
    // Enters a birth as the guest, signs in to the account, and tells the hour that the account
    // then has.
    const correctedBy = (account: string, text: string) => {
      settings.setCurrentScope(undefined);
      const signIn = async () => {
        await store.setEntry(born(text, 'Asia/Shanghai', { updatedAt: 5 }));
        settings.setCurrentScope(account);
        // Its claims are kept a moment later.
        await settings.putSetting('defaultScene', text);
        return store.entry?.hour;
      };
      return signIn();
    };
    expect(await correctedBy('lin', '1990-05-12T23')).toBe(23);
    expect(await correctedBy('lin', '1990-05-12T22')).toBe(22);
    // The birth of this day was last given to lin, so its correction isn't for wu, who still has
    // none. Nor is it claimed, which is why lin can take the next one.
    expect(await correctedBy('wu', '1990-05-12T21')).toBeUndefined();
    expect(await correctedBy('lin', '1990-05-12T20')).toBe(20);
    await store.setEntry(born('1990-05-12T08', 'Asia/Shanghai'));
    // Lin has changed the hour to 8 itself, so its birth is no longer as it was given and the
    // guest's 19 is left alone. The 1984 birth below is of another day: it counts as a new one,
    // and wu may have it.
    expect(await correctedBy('lin', '1990-05-12T19')).toBe(8);
    expect(await correctedBy('wu', '1984-02-04T03')).toBe(3);
  });

  it('stays as it was where nothing can be kept', async () => {
    const { settings } = await (await memoryDevice()).start();
    const store = new NatalStore(settings);
    await store.setEntry(entry);
    const { preferences } = settings;
    // Taken before they are replaced, or the replacements would call themselves.
    const { set, remove } = preferences;
    // Both do their work and then report failure. The old birth can only be found again below if
    // the store puts it back.
    Object.assign(preferences, {
      set: async (...args: Parameters<typeof set>) => (await set(...args)) && false,
      remove: async (key: string) => (await remove(key)) && false,
    });
    await expect(store.setEntry(born('1984'))).rejects.toThrow('full');
    await expect(store.clear()).rejects.toThrow();
    expect(store.entry).toEqual(entry);
    expect(new NatalStore(settings).entry).toEqual(entry);
  });
});

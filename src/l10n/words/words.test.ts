/*
 * Checks the calendar words against the real texts of each language, loaded through textInNode, so
 * a changed translation can fail here as well as changed code. The cases run from numerals and
 * names through solar terms, lunar dates, captions and time zones to the filling of placeholders
 * in action sentences. Most are tables of a locale and its expected wording. Expected strings
 * spell out no-break spaces and direction marks as escapes, because they would otherwise be
 * invisible in a mismatch.
 */
import { describe, expect, it } from 'vitest';
import { instantOfReading, readingOn } from '#calendar/clock-reading.ts';
import { lunarDateFromGregorian } from '#calendar/lunar-date.ts';
import { solarTermStatus } from '#calendar/moment.ts';
import { sexagenaryPairOf } from '#calendar/sexagenary.ts';
import { textInNode } from '../build/text-in-node.ts';
import { type LocaleName, localeNames } from '../locales.ts';
import { fillActionPlaceholders } from './action-placeholders.ts';
import {
  doubleHourOfBranch,
  hourBranchInText,
  localizedDoubleHourName,
  localizedNayinName,
  localizedNineStarLabel,
  localizedZodiacAnimal,
  pillarName,
} from './calendar-names.ts';
import { chineseCountNumeral, chineseNumeral } from './chinese-numeral.ts';
import { CaptionComposer } from './date-captions.ts';
import { lunarDateText, shortLunarDate } from './lunar-dates.ts';
import { nineStarYears, zodiacYears } from './natal-terms.ts';
import { pentadNames, pentadPhenologyName } from './pentads.ts';
import { localizedTermCountdown, termCountdownLine, termStatusText } from './term-status.ts';
import { timeZoneLabel, zoneLabelForLanguage } from './zone-labels.ts';

// A skipped place is bridged by a single 零, as in 105 and 1005. Ten after a hundred or thousand
// stays a bare 十, so 110 is 一百十 and not 一百一十.
describe('numerals', () => {
  it.each([
    [0, '零'],
    [10, '十'],
    [20, '二十'],
    [105, '一百零五'],
    [110, '一百十'],
    [1005, '一千零五'],
    [1010, '一千零十'],
    [2025, '二千零二十五'],
    [2100, '二千一百'],
    [-3, '负三'],
  ])('%i is %s', (value, text) => expect(chineseNumeral(value)).toBe(text));

  // Zero is 〇 here, while chineseNumeral writes 零.
  it('counts in digits from a hundred on', () => {
    expect([0, 35, 100].map(chineseCountNumeral)).toEqual(['〇', '三十五', '100']);
  });
});

describe('names', () => {
  // A missing pentad translation passes, because the lookup falls back to the Chinese name. What
  // fails is an entry that exists but is blank, since ?? lets an empty string through, or a pentad
  // index outside the table.
  it('leaves no name blank in any language', () => {
    for (const localeName of localeNames) {
      const text = textInNode(localeName);
      const pentads = pentadNames.flatMap((_, term) =>
        [0, 1, 2].map((pentad) => pentadPhenologyName(text, term, pentad)),
      );
      expect(pentads.every((name) => name.trim() !== '')).toBe(true);
      // Object.values reads the ordinals, which are an array, in the same way as the records of
      // the other groups.
      for (const group of Object.values(text.words)) {
        expect(Object.values(group).every((name) => String(name).trim() !== '')).toBe(true);
      }
    }
  });

  // Covers short and full star names. A name that is no star, like 猫, comes back unchanged.
  it.each([
    ['en', '一白', '1 White Water'],
    ['ja', '三碧', '三碧'],
    ['ja', '四绿', '四緑'],
    ['zh_Hant', '四绿', '四綠'],
    ['pt_BR', '一白', '1 branco\u00a0· água'],
    ['vi', '一白', 'Nhất Bạch'],
    ['zh', '一白水星', '一白水星'],
    ['en', '猫', '猫'],
  ] as const)('%s calls the star %s %s', (localeName, name, label) => {
    expect(localizedNineStarLabel(textInNode(localeName), name)).toBe(label);
  });

  // 早晨 is no double-hour with a branch, so it stays as it is even in German.
  it('says words of the calendar in the language of the reader', () => {
    const [en, de, traditional] = [textInNode('en'), textInNode('de'), textInNode('zh_Hant')];
    expect(localizedNayinName(en, '佛灯火')).toBe('Lamp Fire');
    expect(localizedZodiacAnimal(traditional, '鸡')).toBe('雞');
    expect(localizedDoubleHourName(traditional, '午时')).toBe('午時');
    expect(localizedDoubleHourName(de, '早晨')).toBe('早晨');
  });

  it.each([
    ['zh', '甲午'],
    ['ja', '甲午'],
    ['ko', '갑오'],
    ['vi', 'Giáp\u00a0Ngọ'],
    ['en', 'Jiǎwǔ'],
    ['ru', 'Jiǎwǔ'],
  ] as const)('in %s the pair 甲午 is called %s', (localeName, name) => {
    // Pairs count from 0: 30 mod 10 = 0 gives 甲 and 30 mod 12 = 6 gives 午.
    expect(pillarName(textInNode(localeName), sexagenaryPairOf(30))).toBe(name);
  });

  // Branches count from 0 as well, so 2 is 寅, the Tiger.
  it('says a double-hour by its animal where readers don’t know its branch', () => {
    const names = (['zh', 'en', 'de'] as const).map((locale) =>
      doubleHourOfBranch(textInNode(locale), 2),
    );
    expect(names).toEqual(['寅时', 'Tiger hour', 'Tigerstunde']);
  });

  it.each([
    ['zh', '卯'],
    ['ko', '묘'],
    ['vi', 'Mão'],
    ['th', 'เถาะ'],
    ['de', 'Hase'],
  ] as const)('in %s the double-hour 卯 is %s beside another', (localeName, name) => {
    expect(hourBranchInText(textInNode(localeName), 3)).toBe(name);
  });

  // For branch 11, 2019 is the latest hit up to 2026, as the next would be 2031. With 2027 as the
  // present year, 2027 itself counts and 1967 drops off the front. The last case sets the clock
  // back to 1970 and still expects years up to 2026.
  it('lists the latest years of an animal and a star', () => {
    expect(zodiacYears(11, 2026)).toEqual([1971, 1983, 1995, 2007, 2019]);
    expect(zodiacYears(7, 2027)).toEqual([1979, 1991, 2003, 2015, 2027]);
    expect(nineStarYears(1, 1970)).toEqual([1990, 1999, 2008, 2017, 2026]);
  });
});

describe('solar terms', () => {
  // The offset of 480 minutes, +08:00, is used both to make the instant and to read it back, so
  // the dates below are local days at that offset. Noon is the default hour.
  const statusAt = (month: number, day: number, hour = 12) =>
    solarTermStatus(instantOfReading(readingOn({ year: 2024, month, day }, hour), 480), 480);

  // 立春 falls on 4 February 2024, so the 7th is three days later. Chinese counts the days passed,
  // 三, while English counts the first day too and says 4.
  it.each([
    ['en', 'Day\u00a04 of Spring Begins'],
    ['zh', '立春后三日'],
  ] as const)('counts the days in %s', (localeName, text) => {
    expect(termStatusText(textInNode(localeName), statusAt(2, 7))).toBe(text);
  });

  // 雨水 falls on 19 February 2024: the 12th is seven days before and announces it, the 10th still
  // counts from 立春.
  it('announces the next term from seven days before', () => {
    const zh = textInNode('zh');
    expect(localizedTermCountdown(zh, statusAt(2, 12))).toBe('雨水将至');
    expect(localizedTermCountdown(zh, statusAt(2, 10))).toBe('立春后六日');
    expect(termCountdownLine(zh, statusAt(2, 4, 9))).toBe('立春\u00a0· 今日');
    // Thai counts calendar days, not hours: the terms lie 15 days apart and 12 have passed, which
    // leaves 3 even at eight in the evening.
    expect(localizedTermCountdown(textInNode('th'), statusAt(2, 16, 20))).toBe('อีก 3 วันถึงอวี๋สุ่ย');
  });
});

describe('lunar dates', () => {
  // This day opens the leap second month of 2023, so each wording must show both the leap mark and
  // day 1.
  const leapDay = lunarDateFromGregorian(2023, 3, 22);

  it.each([
    ['zh', '闰二月初一'],
    ['zh_Hant', '閏二月初一'],
    ['en', 'Leap Second Month, Day\u00a01'],
    ['es', 'día\u00a01\u00a0del mes lunar intercalar\u00a02'],
    ['vi', 'Âm lịch\u00a01/2\u00a0nhuận'],
    ['nl', 'Schrikkelmaand\u00a02, dag\u00a01'],
    ['de', 'Schaltmonat\u00a02, Tag\u00a01'],
    ['fr', 'Mois intercalaire\u00a02, jour\u00a01'],
  ] as const)('%s', (localeName, words) => {
    expect(lunarDateText(textInNode(localeName), leapDay)).toBe(words);
  });

  // English and Korean put the month first, 2/7, while Vietnamese, German, Thai and Arabic put the
  // day first, 7/2.
  it.each([
    ['zh_Hant', '二月初七', '閏二月初一'],
    ['en', 'Lunar 2/7', 'Leap month 2/1'],
    ['ko', '음력 2/7', '윤달 2/1'],
    ['vi', 'Âm lịch 7/2', 'Tháng nhuận 1/2'],
    ['de', 'Lunar 7/2', 'Schaltmonat 1/2'],
    ['th', 'จันทรคติ 7/2', 'อธิกมาส 1/2'],
    ['ar', 'قمري \u20667/2\u2069', 'كبيس \u20661/2\u2069'],
  ] as const)('are short in %s, in the order of other dates', (localeName, ...dates) => {
    const text = textInNode(localeName);
    const composer = new CaptionComposer(text);
    const days = [lunarDateFromGregorian(2026, 3, 25), leapDay];
    const captions = days.map((day) =>
      composer
        .lunarDate(day, { yearName: '' })
        .slice(1)
        .map((segment) => segment.text)
        .join(''),
    );
    // The composer's segments, without the first one, must join to the very text of
    // shortLunarDate, so a change to one wording has to be made in the other.
    expect(captions).toEqual(days.map((day) => shortLunarDate(text, day)));
    // Only the first no-break space becomes a plain one, which keeps the expected table readable.
    expect(captions.map((caption) => caption.replace('\u00a0', ' '))).toEqual(dates);
  });
});

describe('date captions', () => {
  const caption = (localeName: LocaleName) =>
    new CaptionComposer(textInNode(localeName)).solarDate(2024, 3, 5);

  it.each([
    ['en', 'Mar 5, 2024'],
    ['ru', '5.3.2024'],
    ['ar', '\u20662024/3/5\u2069'],
    ['zh', '2024年3月5日'],
    ['pt_BR', '5/3/2024'],
  ] as const)('%s', (localeName, words) => {
    expect(
      caption(localeName)
        .map((segment) => segment.text)
        .join(''),
    ).toBe(words);
  });

  it('has the first of a month as other French dates do', () => {
    const segments = new CaptionComposer(textInNode('fr')).solarDate(2024, 9, 1);
    expect(segments.map(({ text }) => text).join('')).toBe('1er septembre 2024');
  });

  // A segment's value need not be the number it shows: the English caption has 125 among its
  // values, the Russian one starts with a plain 5. Separators carry undefined.
  it('marks what changes', () => {
    expect(caption('en').map((segment) => segment.value)).toEqual([
      3,
      undefined,
      125,
      undefined,
      2024,
    ]);
    expect(caption('ru')[0]?.value).toBe(5);
  });
});

describe('time zones', () => {
  const localDate = { year: 2024, month: 1, day: 15 };
  const rome = { zoneId: 'Europe/Rome', offsetMinutes: 60, abbreviation: 'CET', localDate };

  // Arabic wraps abbreviation and offset in a left-to-right isolate, U+2066 to U+2069, so that
  // they keep their order.
  it.each([
    ['it', 'Roma CET +01:00'],
    ['ru', 'Рим CET +01:00'],
    ['en', 'Rome CET +01:00'],
    ['zh', '罗马 CET +01:00'],
    ['ar', 'روما \u2066CET +01:00\u2069'],
  ] as const)('%s', (localeName, label) => {
    expect(zoneLabelForLanguage(textInNode(localeName), rome)).toBe(label);
  });

  // Calcutta is first turned into Asia/Kolkata. McMurdo has no Thai name and shows the last part
  // of its id.
  it('names a zone by its newest id, and an unknown one by its place', () => {
    expect(timeZoneLabel(textInNode('en'), 'Asia/Calcutta')).toBe('Kolkata');
    expect(timeZoneLabel(textInNode('th'), 'Antarctica/McMurdo')).toBe('McMurdo');
    expect(timeZoneLabel(textInNode('zh_Hant_HK'), 'Australia/Sydney')).toBe('悉尼');
  });
});

// A stock companion such as 家人 is translated, another name stays as typed, and undefined takes the
// placeholder word. German and Portuguese also bend the words around it: "mit" asks for "dem
// Kind", "de" and "a" merge into "da". "Damit" must not be taken for "mit". In the last case the
// name holds a replacement pattern and a placeholder, and both must come out literally.
describe('actions', () => {
  it.each([
    ['en', 'Call {companion}.', '家人', 'Call family.'],
    ['en', 'Wait for {child}.', 'Anna', 'Wait for Anna.'],
    ['de', '{child}s Tasche', 'Jonas', "Jonas' Tasche"],
    ['de', '{child}s Tasche', undefined, 'Des Kindes Tasche'],
    ['de', 'Spiel mit {child}.', undefined, 'Spiel mit dem Kind.'],
    ['de', 'Damit {child} lacht', undefined, 'Damit das Kind lacht'],
    ['de', '{Child} darf wählen.', undefined, 'Das Kind darf wählen.'],
    ['ptBr', 'Perto de {companion}', '家人', 'Perto da família'],
    ['ptBr', 'Em {place}, respire.', undefined, 'No local, respire.'],
    ['ptBr', 'Brinde à saúde {companion}', '朋友', 'Brinde à saúde os amigos'],
    ['en', 'Ask {companion} about {place}.', '$& {place}', 'Ask $& {place} about the destination.'],
  ] as const)('%s: %s with %s', (language, text, companion, filled) => {
    expect(fillActionPlaceholders(language, text, companion)).toBe(filled);
  });
});

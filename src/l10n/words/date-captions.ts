/*
 * Turns a solar date, a lunar date, a year or an hour into caption segments. A solar date goes
 * through the writing function of its language, which fixes the order, the separators and the
 * words; a lunar date is put together in the composer itself with the helpers for lunar dates.
 * Many segments carry a number derived from the date, by which a changed piece can be told from
 * one that stays. The composer holds just the text set and its language, so its methods can be
 * called in whatever order.
 */
import { formatMinuteOfDay } from '#calendar/clock-reading.ts';
import { type LunarDate, lunarDayLabel } from '#calendar/lunar-date.ts';
import { yearGanzhi } from '#calendar/sexagenary.ts';
import type { SpokenLanguage } from '../app-language.ts';
import { readsHan } from '../language-traits.ts';
import { dayOfNamedMonth, tightDay, withOwnClockMark } from '../names/date-words.ts';
import { hanVariant } from '../names/han-script.ts';
import type { Text } from '../text.ts';
import { doubleHourOfBranch, languageOfText, stemBranchLabel } from './calendar-names.ts';
import { inDateOrder, lunarDateMark, lunarMonthWord, shortLunarDate } from './lunar-dates.ts';

/**
 * A piece of a date: year, month and day with their units, a sexagenary year, a lunar month and
 * day with the mark before them, a double-hour, an exact time, or what stands between them.
 */
// biome-ignore format: by what they name
export type CaptionKind = 'y' | 'yu' | 'm' | 'mu' | 'd' | 'du' | 'solar' | 'gz' | 'lunar' | 'lm' | 'ld' | 'h'
  | 'hx' | 'none' | 'sp' | 'sp2' | 'c' | 's1' | 's2';

export interface CaptionSegment {
  readonly kind: CaptionKind;
  readonly text: string;
  /** Set in the numeral style. */
  readonly numeric: boolean;
  /** Changes whenever what the segment says changes, so that only that one moves. */
  readonly value?: number;
  /** What it says where the year isn't told. */
  readonly withoutYear?: string;
}

/**
 * The value key is left out when none is given, rather than set to undefined. The test is against
 * undefined and not for truthiness, so a value of 0 survives, as for the double-hour with index 0.
 */
const segment = (
  kind: CaptionKind,
  text: string,
  { numeric = false, value }: { numeric?: boolean; value?: number } = {},
): CaptionSegment => ({ kind, text, numeric, ...(value !== undefined && { value }) });

const number = (kind: CaptionKind, text: string, value: number): CaptionSegment =>
  segment(kind, text, { numeric: true, value });

interface SolarParts {
  readonly year: number;
  readonly month: number;
  readonly day: number;
  readonly yearText: string;
  readonly monthName: string;
  readonly dayText: string;
  readonly withoutYear: string;
}

type Writing = (parts: SolarParts) => readonly CaptionSegment[];

/**
 * Folds the month into the day, so that the same day number in another month counts as a change: 5
 * March is 5 + 40 · 3 = 125, 5 April is 165. A factor below 31 would let dates collide: with 30,
 * both 31 March and 1 April would be 121.
 */
const dayValue = ({ month, day }: SolarParts): number => day + 40 * month;

/**
 * The day has to stay the first piece, because German and French cut it off with slice(1) and put
 * their own in its place.
 */
const spoken: Writing = (parts) => [
  number('d', String(parts.day), dayValue(parts)),
  segment('sp', ' ', { numeric: true }),
  number('m', parts.monthName, parts.month),
  segment('c', ' ', { numeric: true }),
  number('y', String(parts.year), parts.year),
];

/**
 * Makes a writing that uses one separator twice: with '/' and monthDigits, 5 March 2024 becomes
 * 5/3/2024. The numeric flag is for the separators alone; day, month and year are numeric in any
 * case.
 */
const joinedBy =
  (between: string, numeric: boolean, month: (parts: SolarParts) => string): Writing =>
  (parts) => [
    number('d', String(parts.day), dayValue(parts)),
    segment('sp', between, { numeric }),
    number('m', month(parts), parts.month),
    segment('c', between, { numeric }),
    number('y', String(parts.year), parts.year),
  ];

const monthDigits = ({ month }: SolarParts): string => String(month);
const monthByName = ({ monthName }: SolarParts): string => monthName;

/** Chinese and Japanese put each number before its unit. */
const withUnits: Writing = (parts) => [
  number('y', String(parts.year), parts.year),
  segment('yu', '年'),
  number('m', String(parts.month), parts.month),
  segment('mu', '月'),
  number('d', String(parts.day), dayValue(parts)),
  segment('du', '日'),
];

/**
 * No kind occurs twice within one of these dates, so the two gaps get different ones, such as sp
 * and c, or s1 and s2.
 */
const writings: Readonly<Record<SpokenLanguage, Writing>> = {
  zhHans: withUnits,
  zhHant: withUnits,
  ja: withUnits,
  en: (parts) => [
    number('m', parts.monthName, parts.month),
    segment('sp', ' ', { numeric: true }),
    number('d', String(parts.day), dayValue(parts)),
    segment('c', ', ', { numeric: true }),
    number('y', String(parts.year), parts.year),
  ],
  th: joinedBy('/', true, monthDigits),
  hi: (parts) => [
    number('d', String(parts.day), dayValue(parts)),
    segment('s1', ' '),
    number('m', parts.monthName, parts.month),
    segment('s2', ' '),
    number('y', String(parts.year), parts.year),
  ],
  // One piece holds the whole date inside a left-to-right isolate, or the right-to-left text
  // around it could reorder the numbers. Its value packs all three: 2024/3/5 is 512 · 2024 + 32 ·
  // 3 + 5 = 1036389. A day stays below 32, and month and day together reach at most 415, below
  // 512, so two dates never share a value.
  ar: ({ year, month, day, withoutYear }) => [
    {
      ...segment('solar', `\u2066${year}/${month}/${day}\u2069`, {
        value: 512 * year + 32 * month + day,
      }),
      withoutYear,
    },
  ],
  es: joinedBy(' de ', false, monthByName),
  ptBR: joinedBy('/', true, monthDigits),
  // The slash belongs to the number before it. Without the year the month therefore needs a text
  // of its own, 3 instead of 3/, or a slash would be left hanging.
  vi: (parts) => [
    number('d', `${parts.day}/`, dayValue(parts)),
    { ...number('m', `${parts.month}/`, parts.month), withoutYear: String(parts.month) },
    number('y', String(parts.year), parts.year),
  ],
  de: (parts) => [number('d', `${parts.day}.`, dayValue(parts)), ...spoken(parts).slice(1)],
  ko: (parts) => [
    number('y', parts.yearText, parts.year),
    segment('s1', ' '),
    number('m', parts.monthName, parts.month),
    segment('s2', ' '),
    number('d', parts.dayText, dayValue(parts)),
  ],
  tr: (parts) => [
    number('d', String(parts.day), dayValue(parts)),
    segment('sp', ' '),
    number('m', parts.monthName, parts.month),
    segment('sp2', ' '),
    number('y', String(parts.year), parts.year),
  ],
  // Without the year, the day piece says the whole remaining date, and the dot and the month
  // behind it turn empty, or the month would appear twice.
  ru: (parts) => [
    { ...number('d', String(parts.day), parts.day), withoutYear: parts.withoutYear },
    { ...segment('sp', '.'), withoutYear: '' },
    { ...number('m', String(parts.month), parts.month), withoutYear: '' },
    segment('c', '.'),
    number('y', String(parts.year), parts.year),
  ],
  it: spoken,
  nl: spoken,
  fr: (parts) => [number('d', parts.dayText, dayValue(parts)), ...spoken(parts).slice(1)],
  id: joinedBy('/', true, monthDigits),
};

type LunarDay = Pick<LunarDate, 'year' | 'month' | 'isLeapMonth' | 'day'>;

interface LunarCaptionOptions {
  /** The sexagenary name of the lunar year. */
  readonly yearName: string;
  readonly extra?: CaptionSegment;
}

/**
 * Writes dates in small pieces, in the order and with the words of a language, so that a dial can
 * change one piece while the others stand still.
 */
export class CaptionComposer {
  readonly #text: Text;
  readonly #language: SpokenLanguage;

  constructor(text: Text) {
    this.#text = text;
    this.#language = languageOfText(text);
  }

  get #writesHan(): boolean {
    return readsHan(this.#language);
  }

  /**
   * Prepares the words for all writings, though each takes only some: dayText serves Korean and
   * French, yearText Korean, withoutYear Arabic and Russian.
   */
  solarDate(year: number, month: number, day: number): readonly CaptionSegment[] {
    const text = this.#text;
    const write = writings[this.#language];
    return write({
      year,
      month,
      day,
      yearText: text('yearNumberLabel', { year }),
      monthName: text('monthName', { month: String(month) }),
      dayText: dayOfNamedMonth(text, { day }),
      withoutYear: tightDay(text, { month, day }),
    });
  }

  /**
   * Simplified Chinese sets 年 apart as a unit; the others, Traditional Chinese and Japanese
   * included, get number and unit in one numeric piece.
   */
  yearOnly(year: number): readonly CaptionSegment[] {
    if (this.#language === 'zhHans') return [number('y', String(year), year), segment('yu', '年')];
    return [number('y', this.#text('yearNumberLabel', { year }), year)];
  }

  ganzhiYear(year: number): readonly CaptionSegment[] {
    return [
      segment('gz', this.#text('yearOfName', { yearName: this.#yearName(yearGanzhi(year)) })),
    ];
  }

  /**
   * The year's name comes from the caller and isn't compared with date.year, which goes only into
   * the values. The extra piece is put last.
   */
  lunarDate(date: LunarDay, { yearName, extra }: LunarCaptionOptions): readonly CaptionSegment[] {
    const segments = [segment('gz', this.#lunarYear(yearName)), ...this.#lunarDay(date)];
    return extra ? [...segments, extra] : segments;
  }

  /**
   * Brings its own separator in front, so it belongs behind another piece.
   */
  hour(branchIndex: number): CaptionSegment {
    const name = doubleHourOfBranch(this.#text, branchIndex);
    return segment('h', ` · ${name}`, { value: branchIndex });
  }

  exactTime(minuteOfDay: number): CaptionSegment {
    const time = withOwnClockMark(this.#text, formatMinuteOfDay(minuteOfDay));
    return segment('hx', ` ${time}`, { numeric: true });
  }

  none(extra?: CaptionSegment): readonly CaptionSegment[] {
    const placeholder = segment('none', '—');
    return extra ? [placeholder, extra] : [placeholder];
  }

  /** 庚午, Gēngwǔ. */
  #yearName(name: string): string {
    if (this.#writesHan) return name;
    return stemBranchLabel(this.#language, name.charAt(0), name.charAt(1));
  }

  #lunarYear(yearName: string): string {
    if (!this.#writesHan) return `${this.#yearName(yearName)} · `;
    return `${hanVariant(this.#language, yearName)}年 `;
  }

  #lunarDay(date: LunarDay): readonly CaptionSegment[] {
    const text = this.#text;
    const { year, month, isLeapMonth, day } = date;
    const leap = isLeapMonth ? 1 : 0;
    // A leap month has the same number as the month it follows, so it takes the odd value between
    // two months: in 2023 the second month is 4 + 80920 = 80924, its leap month 80925 and the
    // third month 80926.
    const monthOf = (words: string) =>
      segment('lm', words, { value: 2 * month + leap + 40 * year });
    // The leap flag adds 40, more than the 30 days of a lunar month, and the largest sum within a
    // year, 960 + 40 + 30 = 1030, stays below 2000. Day 1 of the leap second month of 2023 is
    // 4046000 + 160 + 40 + 1 = 4046201.
    const value = 2000 * year + 80 * month + 40 * leap + day;
    const dayOf = (words: string) => segment('ld', words, { value });
    if (this.#writesHan) {
      const name = hanVariant(this.#language, lunarDayLabel(day));
      return [monthOf(lunarMonthWord(text, date)), dayOf(name)];
    }
    // Numbers that are apart would be read from right to left in Arabic.
    if (this.#language === 'ar') return [dayOf(shortLunarDate(text, date))];
    // Each number keeps its kind and value wherever the language's order puts it. That the month
    // is a leap month shows in the mark in front, not in the number.
    const numbers = { month: monthOf(String(month)), day: dayOf(String(day)) };
    const [first, second] = inDateOrder(text, numbers);
    const mark = segment('lunar', `${lunarDateMark(text, date)}\u00a0`);
    return [mark, first, segment('sp', '/'), second];
  }
}

/*
 * Puts the moment of a desk frame into words for the faces: the clock, the double hour and the
 * solar term with its pentad. The functions keep nothing and ask only for the parts of the frame
 * that they read, so a whole DeskFrame will do as well.
 */
import { readingAt } from '#calendar/clock-reading.ts';
import { solarTermIndexOf } from '#calendar/solar-terms.ts';
import { pointBetween } from '#l10n/line-breaks.ts';
import { clockText, fromTheLeft, withOwnClockMark } from '#l10n/names/date-words.ts';
import { solarTermNameOf } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { localizedDoubleHourName } from '#l10n/words/calendar-names.ts';
import { pentadPhenologyName } from '#l10n/words/pentads.ts';
import type { DeskFrame } from '#services/desk-frame.ts';

type Moment = Pick<DeskFrame, 'moment'>;
type Present = Pick<DeskFrame, 'moment' | 'instantMs'>;

/**
 * The clock goes by the moment's own offset and not by the device's zone: at 480 minutes, 07:40
 * UTC reads as 15:40.
 */
export const clockTextOf = (text: Text, { instantMs, moment }: Present): string =>
  clockText(text, readingAt(instantMs, moment.offsetMinutes));

export const doubleHourTextOf = (text: Text, { moment }: Moment): string =>
  localizedDoubleHourName(text, moment.pillars.doubleHour.name);

/**
 * The clock mark is added first, so that fromTheLeft gets the finished text.
 */
const inOrder = (text: Text, range: string): string =>
  fromTheLeft(text, withOwnClockMark(text, range));

/** 15:00–17:00 */
export const doubleHourSpan = (text: Text, { moment }: Moment): string =>
  inOrder(text, moment.pillars.doubleHour.range);

/** 15:00 – 17:00 */
export const doubleHourRangeLabel = (text: Text, { moment }: Moment): string =>
  inOrder(text, moment.pillars.doubleHour.range.replace('–', ' – '));

/** 春分 · 玄鸟至 */
export function termWithPentad(text: Text, { moment }: Moment): string {
  // Term and pentad come from the same status, so the two names belong together.
  const { current, pentad } = moment.termStatus;
  const phenology = pentadPhenologyName(text, solarTermIndexOf(current), pentad);
  return [solarTermNameOf(text, current), phenology].join(pointBetween);
}

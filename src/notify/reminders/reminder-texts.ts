import { termTagline } from '#atlas/term/term-tagline.ts';
import { msPerMinute } from '#calendar/clock-reading.ts';
import type { GregorianDate } from '#calendar/gregorian.ts';
import { type SolarTermTime, solarTerms } from '#calendar/solar-terms.ts';
import { appLanguageTag } from '#l10n/app-language.ts';
import { shortDay } from '#l10n/names/date-words.ts';
import { localizedSolarTermName } from '#l10n/names/solar-terms.ts';
import type { Text } from '#l10n/text.ts';
import { languageOfText } from '#l10n/words/calendar-names.ts';
import { pentadPhenologyName } from '#l10n/words/pentads.ts';
import type { InboxMessage } from '#store/inbox/inbox-message.ts';
import { termLetter } from '#store/inbox/term-letter.ts';

const dailyPrompts = [
  'notifyDoubleHourCard',
  'notifyDailyCardOnDial',
  'notifyDailyCardReady',
  'notifyDailyCardTurnDial',
] as const;

/** What asks for the day's card; it changes from day to day. */
export const dailyPrompt = (text: Text, dayNumber: number): string =>
  text(dailyPrompts[Math.abs(dayNumber) % dailyPrompts.length]!);

const termName = (text: Text, termIndex: number): string =>
  localizedSolarTermName(appLanguageTag(languageOfText(text)), solarTerms[termIndex]!.name);

/** Some phones show nothing else beside a reminder that tells whose it is. */
export const titleFromApp = (text: Text, title: string): string =>
  text('productNamePrefixed', { title });

export const termTitle = (text: Text, termIndex: number): string =>
  titleFromApp(text, termName(text, termIndex));

export const termBody = (text: Text, termIndex: number): string =>
  text('notifyPentadToday', {
    pentad: termName(text, termIndex),
    phenomenon: pentadPhenologyName(text, termIndex, 0),
  });

/** A month that is cut short may bring a dot of its own to the end of the sentence: "24. Jan." */
export const eventEndingBody = (text: Text, lastDay: GregorianDate): string =>
  text('notifyEventEndsIn3Days', { endDate: shortDay(text, lastDay) }).replace(/\.\.$/, '.');

/** The letter of a solar term: its name, and what happens outside in its first days. */
export const letterOfTerm = (text: Text, { year, index, startMs }: SolarTermTime): InboxMessage =>
  termLetter(
    { solarYear: year, number: index + 1 },
    {
      title: text('notifyOccasionToday', {
        occasion: termName(text, index),
        detail: pentadPhenologyName(text, index, 0),
      }),
      body: termTagline(text, index),
      dateMs: Math.round(startMs / msPerMinute) * msPerMinute,
    },
  );

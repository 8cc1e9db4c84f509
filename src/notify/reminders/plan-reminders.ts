import type { ManifestNotice } from '#backend/manifest/notices.ts';
import { fnv1aUtf16 } from '#base/fnv1a.ts';
import { groupBy } from '#base/group-by.ts';
import {
  formatHourMinute,
  msPerDay,
  msPerMinute,
  readingAt,
  readingOfWallMs,
  readingOn,
  wallMsOf,
} from '#calendar/clock-reading.ts';
import { dateInText, gregorianDateText } from '#calendar/gregorian.ts';
import {
  localDateOfTerm,
  type SolarTermTime,
  shiftedTerm,
  solarTermOccurrenceAt,
} from '#calendar/solar-terms.ts';
import { type DeviceZone, ZoneClock } from '#calendar/zone-clock.ts';
import type { Text } from '#l10n/text.ts';
import { afterQuietMinute, isQuietMinute, quietBeginMinute } from './quiet-hours.ts';
import type { ReminderPrefs } from './reminder-prefs.ts';
import {
  dailyPrompt,
  eventEndingBody,
  letterOfTerm,
  termBody,
  termTitle,
  titleFromApp,
} from './reminder-texts.ts';

export type NotifyKind = 'daily' | 'term' | 'event';

/** A reminder that is to come. */
export interface Planned {
  readonly id: number;
  readonly kind: NotifyKind;
  /** By the device's clock: 2026-03-17T08:00 */
  readonly when: string;
  /** Until when it may come late; else until its day ends. */
  readonly until?: string | undefined;
  readonly title: string;
  readonly body: string;
  readonly deepLink: string;
  /** The letter that says the same; a tap on the reminder counts as reading it. */
  readonly inboxId?: string | undefined;
}

export interface ReminderPlan {
  /** In the order in which they come, one a day at most. */
  readonly planned: readonly Planned[];
  readonly termToday: SolarTermTime | undefined;
}

export interface PlanRequest {
  readonly text: Text;
  readonly nowMs: number;
  readonly device: DeviceZone;
  readonly prefs: ReminderPrefs;
  readonly notices: readonly ManifestNotice[];
  /** Whether the day's card is there already on the day of this instant. */
  readonly skipDay: (instantMs: number) => boolean;
}

interface DueRequest extends Pick<PlanRequest, 'nowMs' | 'device' | 'prefs' | 'skipDay'> {
  /** People look at the app, which invites them to the day's card by itself. */
  readonly isInFront: boolean;
}

/** Clock times are numbers here, as `wallMsOf` gives them: the same day has the same whole part. */
interface Candidate {
  readonly wallMs: number;
  readonly build: () => Omit<Planned, 'when' | 'until'>;
}

const daysAhead = 14;
const eventDaysAhead = 60;
const mostPlanned = 60;
const eventMinute = 9 * 60;
/** A reminder that comes later than that had to wait for the app. */
const lateMs = 10 * msPerMinute;
const homeLink = 'tessavel://dial';

/** An id tells the kind: those of each kind lie above all of the kind before it. */
const firstIds = { daily: 1_000_000_000, term: 1_100_000_001, event: 1_200_000_000 };

const kindOfId = (id: number): NotifyKind =>
  id >= firstIds.event ? 'event' : id >= firstIds.term ? 'term' : 'daily';

const startOfDay = (wallMs: number): number => Math.floor(wallMs / msPerDay) * msPerDay;
const atMinuteOfDay = (dayMs: number, minutes: number): number => dayMs + minutes * msPerMinute;

const isAtNight = (wallMs: number): boolean =>
  isQuietMinute(Math.floor((wallMs - startOfDay(wallMs)) / msPerMinute));

/** What would come at night comes on the morning after it. */
function applyNightQuiet(wallMs: number): number {
  if (!isAtNight(wallMs)) return wallMs;
  const day = startOfDay(wallMs);
  const isEvening = wallMs >= atMinuteOfDay(day, quietBeginMinute);
  return atMinuteOfDay(isEvening ? day + msPerDay : day, afterQuietMinute);
}

/** A time that a clock shows twice, since it was put back, is the first of the two. */
function instantsOfWall(device: DeviceZone): (wallMs: number) => number {
  const clock = new ZoneClock('', device);
  return (wallMs) => clock.fromLocal(readingOfWallMs(wallMs));
}

function dailyCandidates(request: PlanRequest, todayMs: number): readonly Candidate[] {
  const { text, device, prefs, skipDay } = request;
  const instantOf = instantsOfWall(device);
  // Yesterday's may have been moved to this morning.
  return Array.from({ length: daysAhead + 1 }, (_, place): Candidate => {
    const dayMs = todayMs + (place - 1) * msPerDay;
    const chosen = atMinuteOfDay(dayMs, prefs.dailyMinutes);
    return {
      wallMs: prefs.nightQuiet ? applyNightQuiet(chosen) : chosen,
      build() {
        const { year, month, day } = readingOfWallMs(dayMs);
        return {
          id: firstIds.daily + year * 10_000 + month * 100 + day,
          kind: 'daily',
          title: text('productNameLabel'),
          body: dailyPrompt(text, dayMs / msPerDay),
          deepLink: homeLink,
        };
      },
    };
  }).filter(({ wallMs }) => !skipDay(instantOf(wallMs)));
}

const termCandidates = (
  { text, prefs }: PlanRequest,
  terms: readonly SolarTermTime[],
): readonly Candidate[] =>
  terms.map((term) => {
    const startMs = wallMsOf(term.localStart);
    const { index, year } = term;
    const letter = letterOfTerm(text, term);
    return {
      // The term's own day, even where it begins late in the evening.
      wallMs:
        prefs.nightQuiet && isAtNight(startMs)
          ? atMinuteOfDay(startOfDay(startMs), afterQuietMinute)
          : startMs,
      build: () => ({
        id: firstIds.term + year * 100 + index,
        kind: 'term',
        title: termTitle(text, index),
        body: termBody(text, index),
        deepLink: letter.deepLink ?? homeLink,
        inboxId: letter.id,
      }),
    };
  });

function eventCandidates({ text, notices }: PlanRequest, todayMs: number): readonly Candidate[] {
  const horizonMs = todayMs + eventDaysAhead * msPerDay;
  return notices
    .filter(({ kind }) => kind === 'event')
    .flatMap((notice) => {
      const { id, title, deepLink = homeLink } = notice;
      const lastDay = dateInText(notice.to);
      const fromMs = wallMsOf(readingOn(dateInText(notice.from)));
      const endingMs = wallMsOf(readingOn(lastDay)) - 3 * msPerDay;
      const at = (dayMs: number, isEnding: boolean): Candidate => ({
        wallMs: atMinuteOfDay(dayMs, eventMinute),
        build: () => ({
          id: firstIds.event + 2 * (fnv1aUtf16(id) % 10_000_000) + Number(isEnding),
          kind: 'event',
          title: titleFromApp(text, title),
          body: isEnding ? eventEndingBody(text, lastDay) : notice.body,
          deepLink,
          inboxId: id,
        }),
      });
      return fromMs < endingMs ? [at(fromMs, false), at(endingMs, true)] : [at(fromMs, false)];
    })
    .filter(({ wallMs }) => wallMs <= horizonMs);
}

const wallText = (wallMs: number): string => {
  const reading = readingOfWallMs(wallMs);
  return `${gregorianDateText(reading)}T${formatHourMinute(reading)}`;
};

/** All reminders from now on. A solar term is told before an event, and both before the card. */
export function planReminders(request: PlanRequest): ReminderPlan {
  const { nowMs, device, prefs } = request;
  const offsetAt = (instantMs: number) => device.offsetMinutesAt(instantMs);
  const nowWallMs = wallMsOf(readingAt(nowMs, offsetAt(nowMs)));
  const todayMs = startOfDay(nowWallMs);
  const instantOf = instantsOfWall(device);

  const current = solarTermOccurrenceAt(nowMs, 0, offsetAt);
  const terms = [0, 1, 2].map((count) => shiftedTerm(current, count, 0, offsetAt));
  const beginsToday = (term: SolarTermTime) =>
    wallMsOf(readingOn(localDateOfTerm(term))) === todayMs;

  const byRank = [
    ...(prefs.term ? termCandidates(request, terms) : []),
    ...(prefs.event ? eventCandidates(request, todayMs) : []),
    ...(prefs.daily ? dailyCandidates(request, todayMs) : []),
  ].filter(({ wallMs }) => wallMs > nowWallMs && instantOf(wallMs) > nowMs);
  const ofEachDay = [...groupBy(byRank, ({ wallMs }) => startOfDay(wallMs)).values()];
  return {
    planned: ofEachDay
      .map(([first]) => first!)
      .sort((a, b) => a.wallMs - b.wallMs)
      .slice(0, mostPlanned)
      .map(({ wallMs, build }) => ({
        ...build(),
        when: wallText(wallMs),
        until: prefs.nightQuiet
          ? wallText(atMinuteOfDay(startOfDay(wallMs), quietBeginMinute))
          : undefined,
      })),
    termToday: terms.slice(0, 2).find(beginsToday),
  };
}

/** Whether a reminder that was planned, and is due, is still one that people want. */
export function isStillWanted(
  { id, when }: Pick<Planned, 'id' | 'when'>,
  { nowMs, device, prefs, skipDay, isInFront }: DueRequest,
): boolean {
  const kind = kindOfId(id);
  if (kind !== 'daily') return prefs[kind];
  const whenMs = instantsOfWall(device)(Date.parse(`${when}Z`));
  const isNeedless = isInFront && nowMs - whenMs > lateMs;
  return prefs.daily && !isNeedless && !skipDay(whenMs);
}

/*
 * Builds the list of recent activity: entries become rows, the newest rows are kept, and those are
 * gathered by the lunar month in which their sign was cast. Entries must arrive latest first,
 * because the first entry of a group dates its row and the early cuts keep the front of each list.
 * Rows carry their time in a DatedRow until they are sorted and cut, and lose it before the months
 * are formed. The counts bypass the rows and are taken from the full activity.
 */
import { groupBy } from '#base/group-by.ts';
import { readingAt } from '#calendar/clock-reading.ts';
import type { LunarDate } from '#calendar/lunar-date.ts';
import type { SealedAction } from '#days/day-index.ts';
import { lunarMonthKey } from '#days/month-groups.ts';
import type { ShelfNoteEntry, ShelfPhotoEntry } from '#days/shelf-entries.ts';
import type { DeviceClockZone } from '#platform/device-zone.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import { type MeActivity, type MeAskEntry, questionsIn } from './asks.ts';

export type MeTimelineKind = 'seal' | 'photo' | 'note' | 'ask';

/** What was done to one sign; the latest first. */
export type MeTimelineRow = { readonly sign: SignResult } & (
  | { readonly kind: 'seal'; readonly sealedActions: readonly SealedAction[] }
  | { readonly kind: 'photo'; readonly photoEntries: readonly ShelfPhotoEntry[] }
  | { readonly kind: 'note'; readonly noteEntry: ShelfNoteEntry }
  | { readonly kind: 'ask'; readonly askEntry: MeAskEntry }
);

export interface MeMonthGroup {
  /**
   * From lunarMonthKey, such as 2026-5; it also looks up the seal count of the month.
   */
  readonly key: string;
  readonly lunarDate: LunarDate;
  readonly rows: readonly MeTimelineRow[];
  /** Of the whole month, whatever is shown of it. */
  readonly counts: Readonly<Record<MeTimelineKind, number>>;
}

/**
 * A row with the time it is sorted by, which the finished row doesn't carry.
 */
interface DatedRow {
  readonly row: MeTimelineRow;
  readonly timeMs: number;
}

/**
 * The limit is on rows in total, not for each kind or month, and a filter applies before it. With
 * a limit of 0 there are no rows and so no months.
 */
interface TimelineOptions {
  readonly filter?: MeTimelineKind | undefined;
  readonly limit?: number;
}

const monthOf = ({ sign }: { readonly sign: SignResult }): string =>
  lunarMonthKey(sign.calendar.lunarDate);

/** The first groups, each with all that belongs to it. */
function firstGroups<Entry, Key>(
  entries: readonly Entry[],
  keyOf: (entry: Entry) => Key,
  count: number,
): Iterable<readonly Entry[]> {
  // A Map hands its groups back in the order they were first met, so the group with the latest
  // entry comes first.
  const groups = new Map<Key, Entry[]>();
  for (const entry of entries) {
    const key = keyOf(entry);
    const group = groups.get(key);
    // The loop runs on after the last new group is opened, since a later entry may still belong to
    // a kept one. With a count of 1 and entries of signs A, B, A, the group of A gets both of its
    // entries and B is dropped.
    if (group) group.push(entry);
    else if (groups.size < count) groups.set(key, [entry]);
  }
  return groups.values();
}

/**
 * Groups go by the sign object itself, not by its id, so entries of one sign share a row only if
 * they hold the same object.
 */
const signOf = ({ sign }: { readonly sign: SignResult }): SignResult => sign;

/** The first entry of each group is its latest, and says where the row stands. */
const rowsOf = <Entry extends { readonly timeMs: number }>(
  groups: Iterable<readonly Entry[]>,
  toRow: (entries: readonly Entry[]) => MeTimelineRow,
): DatedRow[] =>
  Array.from(groups, (entries) => ({ row: toRow(entries), timeMs: entries[0]!.timeMs }));

/** What the user sealed, photographed, wrote and asked of late, by the lunar month of its sign. */
export function buildMeTimeline(
  { photoEntries, noteEntries, askEntries, dayIndex }: MeActivity,
  zone: Pick<DeviceClockZone, 'offsetMinutesAt'>,
  { filter, limit = 10 }: TimelineOptions = {},
): readonly MeMonthGroup[] {
  // The offset is asked for at the time of the photo, so a change of the clocks between two photos
  // can't move one to a wrong day. The text is only compared for equality, never sorted.
  const dayOf = (timeMs: number) => {
    const { year, month, day } = readingAt(timeMs, zone.offsetMinutesAt(timeMs));
    return `${year}-${month}-${day}`;
  };
  // The latest stand first, so that of each kind only the first rows can be among those shown.
  const rows = {
    seal: rowsOf(firstGroups(dayIndex.sealedActions, signOf, limit), (sealedActions) => ({
      kind: 'seal',
      sign: sealedActions[0]!.sign,
      sealedActions,
    })),
    photo: rowsOf(
      [...firstGroups(photoEntries, signOf, limit)].flatMap((ofSign) => [
        ...groupBy(ofSign, ({ timeMs }) => dayOf(timeMs)).values(),
      ]),
      (photos) => ({ kind: 'photo', sign: photos[0]!.sign, photoEntries: photos }),
    ),
    note: rowsOf(
      noteEntries.slice(0, limit).map((entry) => [entry]),
      ([noteEntry]) => ({ kind: 'note', sign: noteEntry!.sign, noteEntry: noteEntry! }),
    ),
    ask: rowsOf(
      askEntries.slice(0, limit).map((entry) => [entry]),
      ([askEntry]) => ({ kind: 'ask', sign: askEntry!.sign, askEntry: askEntry! }),
    ),
  };
  // The sort is stable, so rows of the same time stay in the order seal, photo, note, ask. The cut
  // is needed again here: four kinds may bring up to the limit each, and one sign's photos may
  // make several day rows.
  const shown = (filter ? rows[filter] : Object.values(rows).flat())
    .toSorted((a, b) => b.timeMs - a.timeMs)
    .slice(0, limit)
    .map(({ row }) => row);

  // Filters the full lists, not the rows, so neither the filter nor the limit changes a count.
  const entriesOf = <Entry extends { readonly sign: SignResult }>(
    month: string,
    entries: readonly Entry[],
  ) => entries.filter((entry) => monthOf(entry) === month);
  // Months follow their newest row, not the calendar, so an older month with a fresh seal can
  // stand above a newer one. A month without a shown row is left out altogether. Asks are counted
  // by questions, not by signs.
  return Array.from(groupBy(shown, monthOf), ([key, ofMonth]) => ({
    key,
    lunarDate: ofMonth[0]!.sign.calendar.lunarDate,
    rows: ofMonth,
    counts: {
      seal: dayIndex.sealsByLunarMonth.get(key) ?? 0,
      photo: entriesOf(key, photoEntries).length,
      note: entriesOf(key, noteEntries).length,
      ask: questionsIn(entriesOf(key, askEntries)),
    },
  }));
}

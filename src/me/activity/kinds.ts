import type { FixedMessageKey, Text } from '#l10n/text.ts';
import type { SignViewerOptions } from '#services/sign-viewer-args.ts';
import { useOffersAsk } from '#services/use-confidant.ts';
import type { IconName } from '#ui/icons/icons.ts';
import { type MeActivity, questionsIn } from './asks.ts';
import type { MeTimelineKind } from './timeline.ts';

interface ActivityKind {
  readonly label: FixedMessageKey;
  readonly countIn: (activity: MeActivity) => number;
  /** Where all of them are: a route, and the screen's name. */
  readonly page: 'sealCalendar' | 'photoWall' | 'notes' | 'meAsks';
  /** How the newest sign is opened for the first one. */
  readonly request: Pick<SignViewerOptions, 'opensNote' | 'addsPhoto' | 'asks'>;
  readonly empty?: FixedMessageKey;
  readonly icon?: IconName;
  /** How a month's line tells of them. */
  readonly monthMark: (text: Text, count: number) => string;
}

/** What people do with their signs, in the order of the counters. */
export const activityKinds: Readonly<Record<MeTimelineKind, ActivityKind>> = {
  seal: {
    label: 'sealsTitle',
    countIn: ({ dayIndex }) => [...dayIndex.sealsByDay.values()].reduce((sum, day) => sum + day, 0),
    page: 'sealCalendar',
    request: {},
    monthMark: (text) => text('sealsTitle'),
  },
  photo: {
    label: 'photosTitle',
    countIn: ({ photoEntries }) => photoEntries.length,
    page: 'photoWall',
    request: { addsPhoto: true },
    empty: 'photosEmpty',
    icon: 'photo',
    monthMark: (text, count) => text('countPhotos', { count }),
  },
  note: {
    label: 'notesTitle',
    countIn: ({ noteEntries }) => noteEntries.length,
    page: 'notes',
    request: { opensNote: true },
    empty: 'notesEmpty',
    icon: 'notes',
    monthMark: (text, count) => text('countNotes', { count }),
  },
  ask: {
    label: 'questionsTitle',
    countIn: ({ askEntries }) => questionsIn(askEntries),
    page: 'meAsks',
    request: { asks: {} },
    empty: 'questionsEmptyNotice',
    icon: 'ask',
    monthMark: (text) => text('questionsTitle'),
  },
};

export const activityKindNames = Object.keys(activityKinds) as readonly MeTimelineKind[];

/** Those that the user can do something of where the app is used. */
export function useActivityKindNames(): readonly MeTimelineKind[] {
  const offersAsk = useOffersAsk();
  return activityKindNames.filter((kind) => kind !== 'ask' || offersAsk);
}

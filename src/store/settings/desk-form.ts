import type { FixedMessageKey } from '#l10n/text.ts';
import { type PreferencesStore, setOrRestore, textIn } from '#platform/preferences.ts';

/** What the standby desk can look like, in the order of choice, with the names of each. */
export const deskFormTitles = {
  'chen-wheel': 'faceHourWheelTitle',
  'thread-book': 'faceThreadBoundBookTitle',
  'pentad-scroll': 'facePentadsScrollTitle',
  'incense-clock': 'faceIncenseClockTitle',
  clepsydra: 'faceWaterClockTitle',
  sundial: 'faceSundialName',
  'star-map': 'faceNightSkyTitle',
  'tear-calendar': 'standbyTearOffCalendar',
  'ink-sky': 'faceInkWashSkyTitle',
} as const satisfies Readonly<Record<string, FixedMessageKey>>;

export type DeskFormId = keyof typeof deskFormTitles;

/** Their names stay taken, but nobody is offered them any more. */
const retired: ReadonlySet<string> = new Set<DeskFormId>([
  'pentad-scroll',
  'star-map',
  'clepsydra',
  'ink-sky',
]);

export const deskFormKey = 'lianpan.form';
export const firstDeskForm: DeskFormId = 'chen-wheel';

export const isRetiredDeskForm = (id: string): boolean => retired.has(id);

export const offeredDeskForms = (Object.keys(deskFormTitles) as DeskFormId[]).filter(
  (id) => !isRetiredDeskForm(id),
);

export function readDeskForm(preferences: PreferencesStore): DeskFormId {
  const stored = textIn(preferences, deskFormKey);
  return offeredDeskForms.find((id) => id === stored) ?? firstDeskForm;
}

/** False when it could not be stored, and is as it was. */
export const saveDeskForm = (preferences: PreferencesStore, id: DeskFormId): Promise<boolean> =>
  setOrRestore(preferences, deskFormKey, id);

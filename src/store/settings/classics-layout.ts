/*
 * Holds the layout of classic texts in one notifier for the whole app, filled from the preferences
 * at most once and written back on each choice.
 */
import { ValueNotifier } from '#base/notifier.ts';
import { type PreferencesStore, textIn } from '#platform/preferences.ts';

const classicsLayoutKey = 'tessavel_classics_layout';

/** Whether classic texts are set in columns, from right to left. */
export const classicsVerticalLayout = new ValueNotifier(false);
let classicsLayoutLoaded = false;

export function loadClassicsLayout(preferences: PreferencesStore): void {
  if (classicsLayoutLoaded) return;
  classicsLayoutLoaded = true;
  // Anything but `vertical`, or nothing stored, means horizontal.
  classicsVerticalLayout.value = textIn(preferences, classicsLayoutKey) === 'vertical';
}

export async function setClassicsLayout(
  preferences: PreferencesStore,
  vertical: boolean,
): Promise<void> {
  // Keeps a later load from putting the stored layout over this choice.
  classicsLayoutLoaded = true;
  classicsVerticalLayout.value = vertical;
  await preferences.set(classicsLayoutKey, vertical ? 'vertical' : 'horizontal');
}

/*
 * Finds, orders and recalls signs by their dates. The text from gregorianDateText is the key
 * throughout: signs are looked up by it, and the hidden memories are stored as a list of such
 * texts. That list passes from the preferences through hiddenMemoryDates into memoriesOf, which
 * leaves those dates out.
 */
import { type GregorianDate, gregorianDateText } from '#calendar/gregorian.ts';
import type { SignDayIndex } from '#days/day-index.ts';
import { type PreferencesStore, textsIn } from '#platform/preferences.ts';
import type { SignResult } from '#signs/engine/sign-result.ts';
import type { ScopeReadings } from '#store/readings/scope-readings.ts';
import { chosenPreferences } from '#store/records/chosen-preferences.ts';
import type { AppSettings } from '#store/settings/app-settings.ts';

type SignsByDay = SignDayIndex['signsByDay'];

export const signsOn = (signs: SignsByDay, date: GregorianDate): readonly SignResult[] =>
  signs.get(gregorianDateText(date)) ?? [];

/** The sign that people came for stands first, then those of which most was done. */
export function orderedDaySigns(
  signs: readonly SignResult[],
  readings: Pick<ScopeReadings, 'actionCompletion'>,
  focusSignId: string | undefined,
): readonly SignResult[] {
  const doneIn = ({ id, content }: SignResult): number =>
    content.actions.filter((action) => readings.actionCompletion(id, action.id).completed).length;
  // The completed actions are counted once for each sign before the sort, since the comparison
  // asks for ranks many times over.
  const done = new Map(signs.map((sign) => [sign, doneIn(sign)]));
  const rank = (sign: SignResult) =>
    sign.id === focusSignId ? Number.POSITIVE_INFINITY : done.get(sign)!;
  // Equal ranks are caught first because infinity minus infinity is NaN. Returning 0 leaves equals
  // in their given order, so counts of 1, 3 and 3 come out as 3, 3, 1, and toSorted leaves the
  // caller's list as it was.
  return signs.toSorted((a, b) => (rank(a) === rank(b) ? 0 : rank(b) - rank(a)));
}

export interface Memory {
  readonly sign: SignResult;
  readonly date: GregorianDate;
}

/** What was kept on the same date in earlier years, the latest first. */
export function memoriesOf(
  signs: SignsByDay,
  { year, month, day }: GregorianDate,
  hiddenDates: readonly string[],
): readonly Memory[] {
  // The years run from the one before down to 1900: for 2026 there are 126, from 2025 on. For 1900
  // the list is empty. Hidden dates include their year, so hiding one leaves the same day of other
  // years in sight.
  const years = Array.from({ length: year - 1900 }, (_, before) => year - 1 - before);
  return years
    .map((earlier) => ({ year: earlier, month, day }))
    .filter((date) => !hiddenDates.includes(gregorianDateText(date)))
    .flatMap((date) => signsOn(signs, date).map((sign) => ({ sign, date })));
}

const hiddenKey = chosenPreferences.hiddenMemories;

export const hiddenMemoryDates = (settings: AppSettings): readonly string[] =>
  textsIn(settings.preferences, settings.userScopedKey(hiddenKey)) ?? [];

/** False where the device doesn't keep it; the day then stays in sight. */
export async function hideMemoryDate(settings: AppSettings, date: GregorianDate): Promise<boolean> {
  const key = settings.userScopedKey(hiddenKey);
  const preferences: PreferencesStore = settings.preferences;
  const before = hiddenMemoryDates(settings);
  // The set keeps a date that is hidden twice from being stored twice.
  const isKept = await preferences.set(key, [...new Set([...before, gregorianDateText(date)])]);
  // After a failed write the earlier list is set again, so that the store doesn't go on with a
  // date that wasn't kept. The caller isn't made to wait for this and gets false either way.
  if (!isKept) void preferences.set(key, before);
  return isKept;
}

/*
 * Sums up in one line which kinds of reminder are switched on.
 */
import { joinTexts } from '#l10n/join-texts.ts';
import type { Text } from '#l10n/text.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';
import type { PreferencesStore } from '#platform/preferences.ts';
import { isNotifyOptedIn, isReminderOn } from './reminder-prefs.ts';

/**
 * Gives the order of the names. Releases and the quiet night have switches but no name here, so
 * with releases alone switched on the text says that notifications are off.
 */
const kinds = [
  ['daily', 'notifyKindDailyLabel'],
  ['term', 'notifyKindTermsLabel'],
  ['event', 'notifyKindEventsLabel'],
] as const;

/** "Daily · Terms": what people are reminded of, if they are. */
export function notificationSummaryText(
  text: Text,
  permission: NoticePermission,
  preferences: PreferencesStore,
): string {
  const isRemembered = permission === 'granted' && isNotifyOptedIn(preferences);
  const names = kinds.flatMap(([name, key]) =>
    isRemembered && isReminderOn(preferences, name) ? [text(key)] : [],
  );
  return names.length > 0 ? joinTexts(text, names) : text('notificationsOff');
}

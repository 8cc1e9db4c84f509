import type { ValueNotifier } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';

/** What pages may ask of the app's reminders. */
export interface Reminders {
  /** Whether the device lets the app notify, as it was seen last. */
  readonly permission: ValueNotifier<NoticePermission>;
  /** Plans all reminders anew, after whoever has asked for the same before. Never fails. */
  runSerialized(): Promise<void>;
  /** Only from within a tap, before anything is awaited. True when people say yes. */
  requestPermission(): Promise<boolean>;
  /** In a few words, what people are reminded of. */
  summary(text: Text): string;
}

import type { ValueNotifier } from '#base/notifier.ts';
import type { Text } from '#l10n/text.ts';
import type { NoticePermission } from '#platform/notice-permission.ts';

/** Where people are invited to be reminded: when a seal lands on a card, and on a term's challenge. */
export type NotifyInviteSite = 'sealLanded' | 'challenge';

/** What pages may ask of the app's reminders. */
export interface Reminders {
  /** Whether the device lets the app notify, as it was seen last. */
  readonly permission: ValueNotifier<NoticePermission>;
  /** Plans all reminders anew, after whoever has asked for the same before. Never fails. */
  runSerialized(): Promise<void>;
  /** Only from within a tap, before anything is awaited. True when people say yes. */
  requestPermission(): Promise<boolean>;
  /** Whether to invite people here and now; a yes counts as shown. */
  claimInvite(site: NotifyInviteSite): boolean;
  /** In a few words, what people are reminded of. */
  summary(text: Text): string;
}

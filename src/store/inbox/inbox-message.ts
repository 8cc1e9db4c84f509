import type { Row } from '#platform/database.ts';

const inboxKinds = ['release', 'term', 'event', 'system', 'reply'] as const;
export type InboxKind = (typeof inboxKinds)[number];

/** A short letter in the letterbox. */
export interface InboxMessage {
  /** Named by who writes it: the same letter written again takes the place of the first. */
  readonly id: string;
  readonly kind: InboxKind;
  readonly title: string;
  readonly body: string;
  readonly dateMs: number;
  /** Leads to a place in the app. */
  readonly deepLink?: string | undefined;
  readonly important: boolean;
  readonly read: boolean;
  /** Whom it is for; nothing for whoever uses the device. */
  readonly accountId?: string | undefined;
}

/** Nothing for a kind that a newer version of the app has put there. */
export function parseInboxRow(row: Row): InboxMessage | undefined {
  const kind = inboxKinds.find((known) => known === row.kind);
  return (
    kind && {
      id: String(row.id),
      kind,
      title: String(row.title),
      body: String(row.body),
      dateMs: Number(row.date_ms),
      deepLink: row.deep_link === null ? undefined : String(row.deep_link),
      important: row.important === 1,
      read: row.read === 1,
      accountId: row.account_id === null ? undefined : String(row.account_id),
    }
  );
}

import { ValueNotifier } from '#base/notifier.ts';
import { msPerDay } from '#calendar/clock-reading.ts';
import type { Database, Statement } from '#platform/database.ts';
import { type InboxKind, type InboxMessage, parseInboxRow } from './inbox-message.ts';
import { withReplyOf } from './reply-letter.ts';

export interface InboxBadge {
  readonly anyUnreadImportant: boolean;
  readonly unreadCount: number;
}

interface InboxStoreParts {
  readonly database: Database;
  readonly now: () => number;
  /** Of whoever uses the app now. */
  readonly scope: ValueNotifier<string>;
}

const eventStaysMs = 30 * msPerDay;

/** What its writer says follows the writer; whose it is stays, and what the reader did with it. */
const writeMessage = `INSERT INTO inbox
  (id, kind, title, body, date_ms, deep_link, important, read, account_id, last_active_ms)
  VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?)
  ON CONFLICT (id) DO UPDATE SET kind = excluded.kind, title = excluded.title,
    body = excluded.body, date_ms = excluded.date_ms, deep_link = excluded.deep_link,
    important = excluded.important,
    last_active_ms = COALESCE(excluded.last_active_ms, last_active_ms)`;

function upsertOf(message: InboxMessage, lastActiveMs?: number): Statement {
  const { id, kind, title, body, dateMs, deepLink, important, read, accountId } = message;
  const flags = [important, read].map(Number);
  const args = [id, kind, title, body, Math.floor(dateMs), deepLink ?? null, ...flags];
  return { sql: writeMessage, args: [...args, accountId ?? null, lastActiveMs ?? null] };
}

const onlyNewest = (kind: InboxKind, count: number): Statement => ({
  sql: `DELETE FROM inbox WHERE kind = ? AND id NOT IN
    (SELECT id FROM inbox WHERE kind = ? ORDER BY date_ms DESC, id DESC LIMIT ?)`,
  args: [kind, kind, count],
});

const isListed = 'id IN (SELECT value FROM json_each(?))';

const isReaders = '(account_id IS NULL OR account_id = ?)';

/** The letters of this device and of whoever uses it now. No sync or backup knows of them. */
export class InboxStore {
  /** The newest first, without those that were deleted. */
  readonly messages = new ValueNotifier<readonly InboxMessage[]>([]);
  readonly badge = new ValueNotifier<InboxBadge>({ anyUnreadImportant: false, unreadCount: 0 });
  readonly #database: Database;
  readonly #now: () => number;
  readonly #scope: ValueNotifier<string>;
  /** Letters whose reminders were tapped, until they are there. */
  readonly #tapped = new Set<string>();

  constructor({ database, now, scope }: InboxStoreParts) {
    this.#database = database;
    this.#now = now;
    this.#scope = scope;
    scope.listen(() => {
      this.reload().catch((error) => console.warn(`The letters were not read: ${error}`));
    });
  }

  async reload(): Promise<void> {
    if (this.#tapped.size > 0)
      await this.#database.run(`UPDATE inbox SET read = 1 WHERE ${isListed}`, [
        JSON.stringify([...this.#tapped]),
      ]);
    const rows = await this.#database.query(
      `SELECT * FROM inbox WHERE deleted = 0 AND ${isReaders} ORDER BY date_ms DESC, id DESC`,
      [this.#scope.value],
    );
    const messages = rows.flatMap((row) => parseInboxRow(row) ?? []);
    for (const { id, read } of messages) if (read) this.#tapped.delete(id);
    this.messages.value = messages;
    this.#tellOf(messages.filter(({ read }) => !read));
  }

  #tellOf(unread: readonly InboxMessage[]): void {
    const anyUnreadImportant = unread.some(({ important }) => important);
    const unreadCount = unread.length;
    const { value } = this.badge;
    if (value.unreadCount === unreadCount && value.anyUnreadImportant === anyUnreadImportant)
      return;
    this.badge.value = { anyUnreadImportant, unreadCount };
  }

  markRead(id: string): Promise<void> {
    return this.#change({ sql: 'UPDATE inbox SET read = 1 WHERE id = ?', args: [id] });
  }

  markAllRead(): Promise<void> {
    const args = [this.#scope.value];
    return this.#change({ sql: `UPDATE inbox SET read = 1 WHERE read = 0 AND ${isReaders}`, args });
  }

  /** Its reminder was tapped, which counts as read even if the letter has yet to be written. */
  markReadByReminder(id: string): Promise<void> {
    this.#tapped.add(id);
    return this.reload();
  }

  /** For good: also when its writer writes it again. */
  delete(id: string): Promise<void> {
    return this.#change({ sql: 'UPDATE inbox SET deleted = 1, read = 1 WHERE id = ?', args: [id] });
  }

  /** Leaves nothing of what was for this account alone. */
  forgetAccount(accountId: string): Promise<void> {
    return this.#change({ sql: 'DELETE FROM inbox WHERE account_id = ?', args: [accountId] });
  }

  /** Puts a letter in, or writes one anew that is there. */
  post(message: InboxMessage): Promise<void> {
    return this.#change(upsertOf(message));
  }

  /** Puts in a reply. One that its letter doesn't have yet stands there below the former ones, as news. */
  async postReply(letter: InboxMessage): Promise<void> {
    await this.#database.transaction(async (transaction) => {
      const [row] = await transaction.query('SELECT body FROM inbox WHERE id = ?', [letter.id]);
      const former = row && String(row.body);
      const body = former === undefined ? letter.body : withReplyOf(former, letter.body);
      if (body === former) return;
      await transaction.batch([
        upsertOf({ ...letter, body }),
        { sql: 'UPDATE inbox SET read = 0, deleted = 0 WHERE id = ?', args: [letter.id] },
      ]);
    });
    await this.reload();
  }

  /** Writes what the maker tells everybody at present, and clears away what is over. */
  syncFromManifest(
    activeNotices: readonly InboxMessage[],
    releases: readonly InboxMessage[],
  ): Promise<void> {
    const nowMs = Math.floor(this.#now());
    const activeIds = JSON.stringify(activeNotices.map(({ id }) => id));
    return this.#change(
      ...activeNotices.map((notice) => upsertOf(notice, nowMs)),
      ...releases.map((release) => upsertOf(release)),
      { sql: `DELETE FROM inbox WHERE kind = 'system' AND NOT ${isListed}`, args: [activeIds] },
      {
        sql: `DELETE FROM inbox WHERE kind = 'event' AND NOT ${isListed}
          AND COALESCE(last_active_ms, date_ms) < ?`,
        args: [activeIds, nowMs - eventStaysMs],
      },
      onlyNewest('release', 10),
      onlyNewest('term', 24),
    );
  }

  async #change(...statements: readonly Statement[]): Promise<void> {
    await this.#database.batch(statements);
    await this.reload();
  }
}

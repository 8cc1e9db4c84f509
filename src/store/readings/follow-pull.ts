import { objectInText, textOf, textsOf } from '#base/json.ts';
import type { Statement } from '#platform/database.ts';
import type { RecordCommit } from '../records/commit-records.ts';
import { hasOutboxCommandFor } from '../records/outbox.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import { readAs } from '../records/record-kinds.ts';
import { dropMeta } from '../records/record-meta.ts';
import { listArrived, listUnderWay, type UnderWay, withoutUnderWay } from '../records/under-way.ts';
import { changedEntry, type RecordRepository } from './record-repository.ts';
import { clearedCard, hasUnseen, type Removal, removalKeyPrefix } from './removals.ts';

/** What a pull can tell the truth about, since nothing of it waited here when it began. */
export interface PullStart {
  /** Signs that were washed away. */
  readonly removed: readonly string[];
  /** Forgets what the server had by then. */
  readonly arrived: readonly Statement[];
}

export async function listRemovals(
  { store: { database } }: RecordRepository,
  scope: string,
): Promise<readonly Removal[]> {
  const sql = 'SELECT key, value FROM records_v3_meta WHERE scope=? AND key GLOB ?';
  const rows = await database.query(sql, [scope, `${removalKeyPrefix}*`]);
  return rows.map(({ key, value }) => {
    const { entryId, wordings, ids } = objectInText(value) ?? {};
    const signId = String(key).slice(removalKeyPrefix.length);
    return {
      signId,
      entryId: textOf(entryId) ?? '',
      wordings: textsOf(wordings),
      ids: textsOf(ids),
    };
  });
}

export async function beginPull(repository: RecordRepository, scope: string): Promise<PullStart> {
  const removed: string[] = [];
  for (const removal of await listRemovals(repository, scope))
    if (!(await isWaiting(repository, scope, removal))) removed.push(removal.signId);
  return { removed, arrived: await listArrived(repository.store.database, scope) };
}

/** Whether something of the card has yet to reach the server. */
const isWaiting = (
  { store: { database } }: RecordRepository,
  scope: string,
  { entryId }: Removal,
): Promise<boolean> => hasOutboxCommandFor(database, scope, entryId, { includeEntry: true });

/** What has to be done after a pull. */
export interface PullEnd {
  readonly commits: readonly RecordCommit[];
  readonly statements: readonly Statement[];
  /** Cards that come back to the shelf. */
  readonly returning: readonly RecordEntity[];
  /** Removals that are through: what their removers saw is cleared. */
  readonly ended: readonly Removal[];
}

/**
 * Each device watches over its own: over what was written here, that its card stays, and over cards
 * that were washed away here, that nothing goes with them that nobody here had seen.
 */
export async function endPull(
  repository: RecordRepository,
  scope: string,
  start: PullStart,
  /** It can still be taken back. */
  offered?: string,
): Promise<PullEnd> {
  const { store } = repository;
  const removals = await listRemovals(repository, scope);
  const hidden = (entryId: string): RecordEntity | undefined => {
    const entry = store.loadedRecordInScope(scope, entryId);
    const isHidden = entry?.lifecycle === 'active' && readAs('entry', entry).signShelfHidden;
    return isHidden ? entry : undefined;
  };
  const stands = ({ id, text }: UnderWay): boolean => {
    const record = store.loadedRecordInScope(scope, id);
    const member = record?.kind === 'entry' ? 'title' : 'body';
    return (
      record?.lifecycle === 'active' && (text === undefined || record.payload[member] === text)
    );
  };

  const returning = new Map<string, RecordEntity>();
  const ended: Removal[] = [];
  const statements: Statement[] = [...start.arrived];
  for (const thing of await listUnderWay(store.database, scope)) {
    const entry = hidden(thing.entryId);
    const isWashedHere = removals.some(({ entryId }) => entryId === thing.entryId);
    if (entry && !isWashedHere && stands(thing)) returning.set(entry.id, entry);
  }
  const commits: RecordCommit[] = [];
  for (const removal of removals) {
    const { signId, entryId } = removal;
    const entry = hidden(entryId);
    const isUnseen = entry && hasUnseen(repository, scope, entry, removal);
    // It may have been washed away once more while the pull ran.
    const isEarly =
      signId === offered ||
      !start.removed.includes(signId) ||
      (await isWaiting(repository, scope, removal));
    if (isUnseen) returning.set(entryId, entry);
    else if (entry && isEarly) continue;
    else if (entry) {
      commits.push(...clearedCard(repository, scope, entry, removal));
      statements.push(withoutUnderWay(scope, entryId));
      ended.push(removal);
    }
    statements.push(dropMeta(scope, removalKeyPrefix + signId));
  }
  const nowMs = store.now();
  for (const entry of returning.values())
    commits.push(changedEntry(entry, { signShelfHidden: false }, nowMs));
  return { commits, statements, returning: [...returning.values()], ended };
}

import type { JsonObject } from '#base/json.ts';
import { guestScope } from '../records/user-scope.ts';

/** A row in which earlier versions kept something of a conversation. */
interface LegacyRow {
  readonly kind: string;
  readonly deleted: boolean;
  /** Changed here, and not synced since. */
  readonly dirty: boolean;
}

const childKinds: ReadonlySet<string> = new Set(['ai_turn', 'ai_action', 'ai_progress']);

/** Of a synced account the server has the rest. */
const isLocal = ({ deleted, dirty }: LegacyRow, scope: string): boolean =>
  !deleted && (scope === guestScope || dirty);

/** The rows that only this device has, by what they become. */
export function localAnswerRows<Row extends LegacyRow>(rows: readonly Row[], scope: string) {
  const local = rows.filter((row) => isLocal(row, scope));
  return {
    threads: local.filter(({ kind }) => kind === 'ai_thread'),
    children: local.filter(({ kind }) => childKinds.has(kind)),
    memories: local.filter(({ kind }) => kind === 'ai_memory'),
  };
}

/** Rows that the server knows: conversations before what belongs to them, without loose pieces. */
export const syncedAnswerRows = <Row extends LegacyRow>(rows: readonly Row[]): readonly Row[] => [
  ...rows.filter(({ kind }) => kind === 'ai_thread'),
  ...rows.filter(({ kind }) => kind !== 'ai_thread' && kind !== 'ai_part'),
];

/** What is left of an archive's list: no samples, and nothing twice. */
export const unmigratedItems = (
  kind: 'thread' | 'memory',
  items: readonly JsonObject[],
  migratedIds: ReadonlySet<string>,
): readonly JsonObject[] =>
  items.filter(({ id, sample }) => sample !== true && !migratedIds.has(`ai-${kind}:${id}`));

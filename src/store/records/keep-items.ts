import type { Connection } from '#platform/database.ts';
import { insertRow } from '../database/rows.ts';
import { type ItemRecord, itemToRow } from './item-record.ts';

/** Items of one scope, to be kept as they are. */
export interface KeptItems {
  readonly scope: string;
  readonly items: readonly ItemRecord[];
  /** What is there already stays. */
  readonly onlyMissing?: boolean;
}

export function keepItems(connection: Connection, lists: readonly KeptItems[]): void {
  for (const { scope, items, onlyMissing } of lists) {
    const rows = items.map((item) => itemToRow(scope, item));
    const [first] = rows;
    if (!first) continue;
    const { sql } = insertRow('records', first, onlyMissing ? 'ignore' : 'replace');
    connection.runEach(sql, rows.map(Object.values));
  }
}

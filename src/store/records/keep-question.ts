import { textOf } from '#base/json.ts';
import type { Connection, Statement } from '#platform/database.ts';
import { overwriteRow } from '../database/rows.ts';
import { readRecords } from './read-records.ts';
import { type RecordEntity, recordKey, recordToRow } from './record-entity.ts';
import { unclaim } from './record-meta.ts';
import { underWayRow } from './under-way.ts';

/** A question's message, with the intent to send it and whatever else changes along with it. */
export interface KeptQuestion {
  readonly records: readonly [RecordEntity];
  readonly alongside: readonly Statement[];
}

/** Keeps a question in one piece: nobody ever finds a message that isn't on its way. */
export function keepQuestion(
  connection: Connection,
  scope: string,
  { records: [message], alongside }: KeptQuestion,
): RecordEntity[] {
  const row = recordToRow(scope, message, { dirty: true });
  const { id, payload } = message;
  const asked = { id, entryId: String(payload.entryId), text: textOf(payload.body) };
  const statements = [
    overwriteRow('records_v3', recordKey, row),
    underWayRow(scope, asked),
    ...alongside,
    unclaim(scope),
  ];
  for (const { sql, args } of statements) connection.run(sql, args);
  return readRecords(connection, scope, [message.id]);
}

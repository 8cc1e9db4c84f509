import { randomUuidV4 } from '#base/uuid.ts';
import type { Connection, Statement } from '#platform/database.ts';

/** Under which the meta of a scope tells how a command fares. */
export const preparedKey = (operationId: string) => `prepared:${operationId}`;
export const failingKey = (operationId: string) => `failing:${operationId}`;
export const conflictKey = (operationId: string) => `conflict:${operationId}`;

export const withoutMeta = (scope: string, ...keys: readonly string[]): Statement => ({
  sql: `DELETE FROM records_v3_meta WHERE scope=? AND key IN (${keys.map(() => '?').join(',')})`,
  args: [scope, ...keys],
});

export const runAll = (connection: Connection, statements: readonly Statement[]): void => {
  for (const { sql, args } of statements) connection.run(sql, args);
};

const withoutMarks = (scope: string, operationId: string): Statement =>
  withoutMeta(scope, ...[preparedKey, failingKey, conflictKey].map((keyOf) => keyOf(operationId)));

/** Forgets a command that the account didn't take. */
export function endConflict(connection: Connection, scope: string, operationId: string): void {
  runAll(connection, [
    {
      sql: 'DELETE FROM records_v3_outbox WHERE scope=? AND operation_id=?',
      args: [scope, operationId],
    },
    withoutMarks(scope, operationId),
  ]);
}

interface NewBase {
  /** What the account has now. */
  readonly revision: number | undefined;
  /** The command that must be pushed first. */
  readonly dependsOn?: string | undefined;
}

/**
 * Lets a command go out once more, in its old place. It gets a new id, which is given: to the old one
 * the server has given its answer.
 */
export function queueAgain(
  connection: Connection,
  scope: string,
  operationId: string,
  { revision, dependsOn }: NewBase,
): string {
  const newId = randomUuidV4();
  runAll(connection, [
    {
      sql: `UPDATE records_v3_outbox SET operation_id=?, state='queued', last_error=NULL, depends_on=?,
          base_revision=iif(base_revision IS NULL, NULL, coalesce(?, base_revision))
        WHERE scope=? AND operation_id=?`,
      args: [newId, dependsOn ?? null, revision ?? null, scope, operationId],
    },
    {
      sql: 'UPDATE records_v3_outbox SET depends_on=? WHERE scope=? AND depends_on=?',
      args: [newId, scope, operationId],
    },
    withoutMarks(scope, operationId),
  ]);
  return newId;
}

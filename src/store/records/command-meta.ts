import { randomUuidV4 } from '#base/uuid.ts';
import type { Connection, Statement } from '#platform/database.ts';

/** Under which the meta of a scope tells how a command fares. */
export const preparedKey = (operationId: string) => `prepared:${operationId}`;
export const failingKey = (operationId: string) => `failing:${operationId}`;
export const conflictKey = (operationId: string) => `conflict:${operationId}`;
/** On what its writer made it. */
export const groundKey = (operationId: string) => `ground:${operationId}`;

export const withoutMeta = (scope: string, ...keys: readonly string[]): Statement => ({
  sql: `DELETE FROM records_v3_meta WHERE scope=? AND key IN (${keys.map(() => '?').join(',')})`,
  args: [scope, ...keys],
});

export const runAll = (connection: Connection, statements: readonly Statement[]): void => {
  for (const { sql, args } of statements) connection.run(sql, args);
};

const withoutMarks = (scope: string, operationId: string): Statement =>
  withoutMeta(
    scope,
    ...[preparedKey, failingKey, conflictKey, groundKey].map((keyOf) => keyOf(operationId)),
  );

/** Forgets a command that is through, or that the account didn't take. */
export function endCommand(connection: Connection, scope: string, operationId: string): void {
  runAll(connection, [
    {
      sql: 'DELETE FROM records_v3_outbox WHERE scope=? AND operation_id=?',
      args: [scope, operationId],
    },
    withoutMarks(scope, operationId),
  ]);
}

/**
 * Lets a command go out once more, in its old place. It gets a new id, which is given: to the old one
 * the server has given its answer.
 */
export function queueAgain(
  connection: Connection,
  scope: string,
  operationId: string,
  dependsOn?: string,
): string {
  const newId = randomUuidV4();
  runAll(connection, [
    {
      sql: `UPDATE records_v3_outbox SET operation_id=?, state='queued', last_error=NULL, depends_on=?
        WHERE scope=? AND operation_id=?`,
      args: [newId, dependsOn ?? null, scope, operationId],
    },
    {
      sql: 'UPDATE records_v3_outbox SET depends_on=? WHERE scope=? AND depends_on=?',
      args: [newId, scope, operationId],
    },
    {
      sql: 'UPDATE records_v3_meta SET key=? WHERE scope=? AND key=?',
      args: [groundKey(newId), scope, groundKey(operationId)],
    },
    withoutMarks(scope, operationId),
  ]);
  return newId;
}

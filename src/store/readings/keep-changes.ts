/*
 * Flattens a list of changes into one job, so that records and outbox rows reach `changeRecords`
 * in a single call; within a change the rows form a chain.
 */
import { outboxRow } from '../records/outbox.ts';
import { newCommand } from '../records/record-command.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordStore, RecordsJobOptions } from '../records/record-store.ts';
import type { RecordChange } from './record-repository.ts';

/** Keeps many changes of new records at once, each with the commands that tell the server. */
export function keepChanges(
  store: RecordStore,
  scope: string,
  changes: readonly RecordChange[],
  quietRecords: readonly RecordEntity[] = [],
  options?: RecordsJobOptions,
): Promise<void> {
  const records = changes.flatMap(({ records }) => [...records]);
  const commands = changes.flatMap((change) => commandRows(scope, change));
  const job = { records, commands, quietRecords };
  return store.changeRecords('keepNewRecords', scope, job, options);
}

function commandRows(scope: string, { command, payload, records, followUps = [] }: RecordChange) {
  // A change needs at least one record: the time of the first goes on all its rows.
  const { createdAt } = records[0];
  const first = newCommand(command, payload);
  const own = (id: unknown) => records.filter((record) => record.id === id);
  return [
    outboxRow(scope, first, records, { createdAt }),
    ...followUps.map((next, place) => {
      // At place 0 `followUps[-1]` is undefined, so the row depends on the first command; at place
      // 1 it depends on `followUps[0]`.
      const dependsOn = (followUps[place - 1] ?? first).operationId;
      return outboxRow(scope, next, own(next.payload.id), { createdAt, dependsOn });
    }),
  ];
}

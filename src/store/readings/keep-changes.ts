import { outboxRow } from '../records/outbox.ts';
import { newCommand } from '../records/record-command.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { RecordStore } from '../records/record-store.ts';
import type { RecordChange } from './record-repository.ts';

/** Keeps many changes of new records at once, each with the commands that tell the server. */
export function keepChanges(
  store: RecordStore,
  scope: string,
  changes: readonly RecordChange[],
  quietRecords: readonly RecordEntity[] = [],
): Promise<void> {
  return store.changeRecords('keepNewRecords', scope, {
    records: changes.flatMap(({ records }) => [...records]),
    commands: changes.flatMap((change) => commandRows(scope, change)),
    quietRecords,
  });
}

function commandRows(scope: string, { command, payload, records, followUps = [] }: RecordChange) {
  const { createdAt } = records[0];
  const first = newCommand(command, payload);
  const own = (id: unknown) => records.filter((record) => record.id === id);
  return [
    outboxRow(scope, first, records, { createdAt }),
    ...followUps.map((next, place) => {
      const dependsOn = (followUps[place - 1] ?? first).operationId;
      return outboxRow(scope, next, own(next.payload.id), { createdAt, dependsOn });
    }),
  ];
}

/*
 * Checks against an in-memory database that the first take-up of a queued command settles its
 * payload for good: a source named at revision 0 gets the revision pulled by then, and later pulls
 * don't move it.
 */
import { expect, test } from 'vitest';
import { openMemoryDatabase } from '#platform/memory-database.ts';
import { getQueuedCommand } from './outbox.ts';
import { newCommand } from './record-command.ts';
import { newRecordEntity } from './record-entity.ts';
import { recordJobs } from './record-jobs.ts';

const scope = 'lin';

test('a change that was made ready is sent just so, whatever is known later', async () => {
  const database = await openMemoryDatabase({ jobs: recordJobs });
  await database.change('upgradeSchema');
  const sourceRef = { objectId: 'reading', revision: 0 };
  const command = newCommand('update_entry', { id: 'entry', sourceRef });
  await database.change('commitRecords', scope, { records: [], command }, 1);
  const takeUp = () => getQueuedCommand(database, scope, command.operationId);
  const pull = (revision: number) => {
    const reading = newRecordEntity({ id: 'reading', kind: 'entry', payload: {} }, 1);
    const records = [{ ...reading, revision }];
    return database.change('takeInPage', scope, { records, cursor: `${revision}` }, 1);
  };
  await pull(3);
  // The first take-up finds the reading at 3, puts that in place of 0 and keeps the result.
  const ready = await takeUp();
  expect(ready?.payload.sourceRef).toEqual({ objectId: 'reading', revision: 3 });
  await pull(4);
  // Pinned anew, the source would now say 4.
  expect(await takeUp()).toEqual(ready);
});

import type { FinishCopy } from '#platform/copy-readable.ts';
import { insertRow } from '../database/rows.ts';
import { lossKey, upgradeSchema } from '../database/schema.ts';
import { staleIndex } from './search-index.ts';

/** Goes on with what could be read of a damaged database. */
export const finishCopy: FinishCopy = (copy, tables) => {
  const records = tables.find(({ name }) => name === 'records_v3');
  // An empty app would look as if all were lost.
  if (tables.length === 0 || (records && records.rowCount === 0 && !records.isWhole))
    throw new Error('None of the records can be read');
  upgradeSchema(copy);
  // An account gets its missing records back from the server, if it asks for all of them.
  copy.run('DELETE FROM records_v3_sync');
  copy.run('DELETE FROM sync_state');
  // Some claims may be among what was lost.
  copy.run("DELETE FROM records_v3_meta WHERE key='all_claimed'");
  const lostSome = tables.some(({ isWhole }) => !isWhole);
  const marks = [staleIndex, ...(lostSome ? [insertRow('meta', { key: lossKey, value: '' })] : [])];
  for (const { sql, args } of marks) copy.run(sql, args);
};

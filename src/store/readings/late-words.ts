import { headOf } from '../records/guest-claims.ts';
import type { Readings } from './readings.ts';

/**
 * Deletes what was written here on readings that another device had deleted by then: no account takes it,
 * and nobody would see it again. Photos have no words, and go by themselves.
 */
export async function deleteLateWords(readings: Readings, accountId: string): Promise<void> {
  const { store } = readings.repository;
  await readings.inTurn(async () => {
    const records = store.loadedRecords(accountId);
    const late = [...records.values()].filter(
      (record) =>
        record.revision === 0 &&
        record.lifecycle === 'active' &&
        record.kind !== 'attachment' &&
        headOf(records, record).lifecycle === 'purged',
    );
    if (late.length === 0) return;
    const ids = late.map(({ id }) => id);
    const change = { entries: [], ids, alongside: [] };
    await store.changeRecords('deleteCards', accountId, change, { mayGo: late });
  });
}

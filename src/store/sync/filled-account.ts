/*
 * Opens a session under a fresh random name and posts made-up readings to that account in batches.
 * The batches go one after another with the session's access token, and the address returned is
 * built from the same name.
 */
import { canonicalJsonSha256 } from '#base/digests.ts';
import { randomUuidV4 } from '#base/uuid.ts';
import { madeUpReadings } from '../readings/made-up-readings.ts';
import { newCommand } from '../records/record-command.ts';
import { recordToJson } from '../records/record-entity.ts';

const recordsInCommand = 100;
/** One reading in so many has a note. */
const noted = 7;

/** Gives somebody at the stand-in backend that many readings, and tells their mail address. */
export async function fillAccount(address: string, count: number): Promise<string> {
  const name = `bench-${randomUuidV4()}`;
  const post = async (path: string, body: object, token = '') => {
    const headers = { authorization: `Bearer ${token}` };
    const request = { method: 'POST', headers, body: JSON.stringify(body) };
    const response = await fetch(`${address}${path}`, request);
    // Any answer outside 2xx ends the filling, while batches posted earlier stay posted.
    if (!response.ok) throw new Error(`${path}: ${response.status} ${await response.text()}`);
    return response.json();
  };
  const device = { id: randomUuidV4(), platform: 'android', appVersion: '1.0.0+1' };
  const { accessToken } = await post('/standin/session', { name, device });
  const kept = madeUpReadings({ count }).filter(
    ({ command }, place) =>
      command === 'create_entry' || (command === 'append_note' && place % noted === 0),
  );
  const records = kept.flatMap((change) => change.records.map(recordToJson));
  // Batches count records, not readings: 250 records go as 100, 100 and 50, and a cut may fall
  // between records of one change.
  for (let from = 0; from < records.length; from += recordsInCommand) {
    const sent = records.slice(from, from + recordsInCommand);
    const payload = { records: sent, manifestHash: canonicalJsonSha256(sent) };
    await post('/api/v3/records/commands', newCommand('import_guest', payload), accessToken);
  }
  return `${name}@example.com`;
}

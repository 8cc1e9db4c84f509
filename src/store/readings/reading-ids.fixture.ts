import { SignEngine } from '#signs/engine/sign-engine.ts';
import { storedSigns, utcDevice } from '#signs/engine/stored-signs.fixture.ts';
import { newEntry } from './sign-entries.ts';

/**
 * Under which ids casts are kept: the fingerprint of what was put in, the entry and its snapshot.
 * They lie on people's devices and on the server, so they never change.
 */
export const keptIds: Readonly<Record<string, readonly string[]>> = {
  'text, hashed over UTF-16 units': [
    '43c21b83d7a5a13747fc732177c4746184c4d3ab36e121680655c9841b70573a',
    '613648d7-7cba-583e-82df-19745e3d8488',
    '8953eddb-e5d9-5c1c-a8e5-a4232781a194',
  ],
  'coins under apparent solar time, hashed over scalar values': [
    'e52f9d958beaa71014609e5d578ef435cd1a33217043882e51f43b65487732a2',
    '4d6d4050-1d26-5709-a9f3-00829995c09c',
    'daa939d2-04b9-5cd1-b08b-fd38de129b5b',
  ],
  'observed, at a microsecond': [
    '9d093949c176efa3c3cdc1610042e3e9e5130ee63e1302fe7a9cd8591117e26f',
    '51f7bbce-f14a-5e63-b82e-767ea4550b7a',
    '86cf840b-52dd-5810-86c5-f25c4ede9558',
  ],
  'daily, from the seed': [
    '1b3459578df04fc56becc3fcc5f4223f68983caca7a31925e2202a9b546f6650',
    '5eaa5dcf-914d-5d8c-84c8-9ed9fa626d51',
    '63acaed8-c012-5829-a2a7-1e76839d434b',
  ],
};

export function idsWhenKept(name: string): readonly unknown[] {
  const request = SignEngine.fromJson(storedSigns[name]!.request, utcDevice);
  const sign = SignEngine.compute(request);
  const [entry, snapshot] = newEntry(sign, sign.id, 0).records;
  return [entry.payload.inputFingerprint, entry.id, snapshot?.id];
}

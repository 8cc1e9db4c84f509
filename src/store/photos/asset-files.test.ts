/*
 * Checks where an asset's file is looked for and which of several assets stands for a photo. Paths
 * in the records are treated as hints that may be wrong or hostile to the folder layout, so the
 * expected places are built from digests and ids.
 */
import { expect, test } from 'vitest';
import { newRecordEntity } from '../records/record-entity.ts';
import { assetRelativePath, findAssetBySha256 } from './asset-files.ts';

const digest = 'a'.repeat(64);
const asset = (payload: object, id = 'asset') =>
  newRecordEntity({ id, kind: 'asset', payload: { ...payload } }, 1);

// In the second row the path names no photo, so `sha256` decides. The last two rows offer no valid
// digest and lead nowhere.
test.each([
  [{ localPath: `/old/phone/sign_photos/${digest}.jpg` }, `sign_photos/${digest}.jpg`],
  [{ localPath: 'sign_photos/../tessavel_local.db', sha256: digest }, `sign_photos/${digest}.jpg`],
  [{ localPath: '/etc/passwd' }, undefined],
  [{ sha256: '../'.repeat(21) }, undefined],
])('an asset leads to its own photo alone: %j', (payload, path) => {
  expect(assetRelativePath('guest', asset(payload))).toBe(path);
});

test('a recording lies where its scope and id say, whatever its path', () => {
  const recording = asset({ mime: 'audio/aac', localPath: 'records_v3/../tessavel_local.db' });
  expect(assetRelativePath('guest', recording)).toMatch(
    /^records_v3\/[0-9a-f]{64}\/[0-9a-f]{64}\.audio$/,
  );
});

test('of two assets of a photo the one that the server has is used', () => {
  const assets = [
    asset({ sha256: digest }, 'here'),
    asset({ sha256: digest, remoteAssetId: 'r' }, 'there'),
  ];
  // Keeps the order of the list, by which the last asset known to the server wins; without one,
  // the first is taken.
  const records = new Map(assets.map((each) => [each.id, each]));
  expect(findAssetBySha256(records, digest)?.id).toBe('there');
  records.delete('there');
  expect(findAssetBySha256(records, digest)?.id).toBe('here');
});

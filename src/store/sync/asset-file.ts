import { assetRelativePath } from '../photos/asset-files.ts';
import type { RecordEntity } from '../records/record-entity.ts';
import type { SyncParts } from './sync-parts.ts';

/** The file of an asset, or nothing where it isn't on this device. */
export async function readAssetFile(
  { files }: Pick<SyncParts, 'files'>,
  scope: string,
  asset: RecordEntity,
): Promise<Uint8Array<ArrayBuffer> | undefined> {
  const path = assetRelativePath(scope, asset);
  const documents = path && (await files.documentsFolder());
  const file = documents && (await files.read(`${documents}/${path}`));
  return file ? new Uint8Array(await file.arrayBuffer()) : undefined;
}

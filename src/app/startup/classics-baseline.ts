/*
 * Fetches one packed file of texts, checks it, and answers reads by path from the parsed result.
 * The promise of that load is shared by the module, so reads that overlap wait for a single
 * request.
 */
import { readPackedText } from '#place/location/city-table.ts';
import baselineUrl from '../../../assets/packs/classics/v1/cn-baseline.json.gz?url';

async function load(): Promise<Readonly<Record<string, object>>> {
  const response = await fetch(baselineUrl);
  if (!response.ok) throw new Error('no baseline of the classics');
  const text = await readPackedText(new Uint8Array(await response.arrayBuffer()));
  const { schemaVersion, files } = JSON.parse(text);
  if (schemaVersion !== 1 || !files) throw new Error('Invalid CN classics baseline');
  return files;
}

let files: ReturnType<typeof load> | undefined;

/** All old texts at once: where no content host is asked, they come with the app. */
export async function readClassicsBaseline(path: string): Promise<string | undefined> {
  // A failed load is forgotten before its error goes on, so those who wait get the error and the
  // next read tries again.
  files ??= load().catch((error) => {
    files = undefined;
    throw error;
  });
  // 'classics/v1/index' is looked up as 'index.json'; a path that the file doesn't have gives
  // undefined.
  const file = (await files)[`${path.replace(/^classics\/v1\//, '')}.json`];
  return file && JSON.stringify(file);
}

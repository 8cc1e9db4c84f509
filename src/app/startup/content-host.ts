import { ClassicsLibrary } from '#backend/classics/classics-library.ts';
import { contentAddressIn } from '#backend/content/content-address.ts';
import type { ContentHost } from '#backend/content/content-pack-service.ts';
import { ContentPacks } from '#backend/packs/content-packs.ts';
import { parseBeside, prepareParser } from '#backend/packs/parse-beside.ts';
import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { RecordRepository } from '#store/readings/record-repository.ts';
import { readClassicsBaseline } from './classics-baseline.ts';

const packagedFiles = import.meta.glob<string>(
  '../../../assets/packs/{actions,ask,atlas,kb,notes,questions}/*/*.json',
  {
    query: '?url',
    import: 'default',
    eager: true,
  },
);

async function readPackaged(path: string): Promise<string | undefined> {
  const url = packagedFiles[`../../../assets/packs/${path}.json`];
  if (url === undefined) return undefined;
  const ask = () => fetch(url);
  // Without some of these files there is no start, so a lost one is asked for once more.
  const response = await ask().catch(ask);
  if (!response.ok) throw new Error(`no packaged file ${path}`);
  return response.text();
}

/** What may be asked about each sign; languages that have nothing of their own read it in English. */
export const readSuggestions = async (locale: string): Promise<string | undefined> =>
  (await readPackaged(`ask/v1/${locale}`)) ?? readPackaged('ask/v1/en');

const hostFor = ({ http, files, clock }: Platform, zone: ServiceZone): ContentHost => ({
  address: contentAddressIn(zone),
  http,
  files,
  clock,
  readPackaged,
});

/** The packs of content, kept newer by the host. */
export function createContentPacks(platform: Platform, zone: ServiceZone): ContentPacks {
  prepareParser();
  return new ContentPacks({ ...hostFor(platform, zone), parse: parseBeside }, (languageTag) =>
    readPackaged(`actions/v2/${languageTag}`),
  );
}

export const createClassicsLibrary = (platform: Platform, zone: ServiceZone): ClassicsLibrary =>
  new ClassicsLibrary({ ...hostFor(platform, zone), readPackaged: readClassicsBaseline });

/** Signs are worded after the packs in use: a newer one words them anew. Returns what does so. */
export function wordSignsBy(packs: ContentPacks, { libraries }: RecordRepository): () => void {
  const follow = () => {
    libraries.value = packs.libraries;
  };
  follow();
  packs.actions.current.listen(follow);
  packs.questions.current.listen(follow);
  return follow;
}

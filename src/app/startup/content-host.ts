import type { ContentHost } from '#backend/content/content-pack-service.ts';
import { ContentPacks } from '#backend/packs/content-packs.ts';
import { parseBeside } from '#backend/packs/parse-beside.ts';
import type { Platform } from '#platform/platform.ts';
import type { ServiceZone } from '#platform/service-zone.ts';
import type { RecordRepository } from '#store/readings/record-repository.ts';

const packagedFiles = import.meta.glob<string>(
  '../../../assets/{actions,notes,questions}/*/*.json',
  {
    query: '?url',
    import: 'default',
    eager: true,
  },
);

async function readPackaged(path: string): Promise<string> {
  const url = packagedFiles[`../../../assets/${path}.json`];
  const response = url === undefined ? undefined : await fetch(url);
  if (!response?.ok) throw new Error(`no packaged file ${path}`);
  return response.text();
}

const hasPackaged = (path: string): boolean => `../../../assets/${path}.json` in packagedFiles;

/** The packs of content, kept newer by the content host that the app was built for. */
export function createContentPacks(
  { http, files, clock }: Platform,
  zone: ServiceZone,
): ContentPacks {
  const host: ContentHost = {
    address: __CONTENT_HOST__,
    http,
    files,
    clock,
    zone,
    readPackaged: (path) => readPackaged(`${path}/zh-Hans`),
    parse: parseBeside,
  };
  const actionTexts = (languageTag: string) => `actions/v2/${languageTag}`;
  return new ContentPacks(host, async (languageTag) =>
    hasPackaged(actionTexts(languageTag)) ? readPackaged(actionTexts(languageTag)) : undefined,
  );
}

/** Signs are worded after the packs in use: a newer one words them anew. */
export function wordSignsBy(packs: ContentPacks, { libraries }: RecordRepository): void {
  const follow = () => {
    libraries.value = packs.libraries;
  };
  follow();
  packs.actions.current.listen(follow);
  packs.questions.current.listen(follow);
}

/*
 * Picks from the finished bundle the files that start-up will need and describes a link element
 * for each. The result has one list per step, in the order of steps; fetch-early-files.js takes
 * the first as soon and the second as later, so a further step would need a change there too.
 */
import type { Rollup } from 'vite';

/** In the order in which start-up needs them: the second step leaves the network to the first script. */
const steps = [
  { chunks: ['start-up'], texts: [] },
  {
    chunks: ['first-page', 'time-zones.data', 'zone-cities'],
    texts: ['actions/v2/zh-Hans', 'questions/v1/zh-Hans'],
  },
];
type Step = (typeof steps)[number];

const packPath = (text: string): string => `assets/packs/${text}.json`;

type EarlyFile = Partial<Pick<HTMLLinkElement, 'rel' | 'as' | 'href' | 'crossOrigin'>>;

function howToFetch(
  output: Rollup.OutputAsset | Rollup.OutputChunk,
  { chunks, texts }: Step,
): EarlyFile | undefined {
  if (output.type === 'chunk')
    return chunks.includes(output.name) ? { rel: 'modulepreload' } : undefined;
  const { fileName, originalFileNames } = output;
  // Matches by file name: 'assets/first-page-x1.css' holds '/first-page-' and so belongs to
  // 'first-page'.
  if (fileName.endsWith('.css') && chunks.some((name) => fileName.includes(`/${name}-`)))
    return { rel: 'preload', as: 'style' };
  const isText = texts.some((text) => originalFileNames.includes(packPath(text)));
  return isText ? { rel: 'preload', as: 'fetch' } : undefined;
}

/** What start-up would ask for one after the other. */
export function earlyFiles(bundle: Rollup.OutputBundle): readonly (readonly EarlyFile[])[] {
  const outputs = Object.values(bundle);
  const sources = outputs.flatMap((output) =>
    output.type === 'asset' ? output.originalFileNames : [],
  );
  // A renamed text would otherwise just go without its preload, so the build stops here. Chunk
  // names aren't checked: one without an output adds no link.
  const lost = steps
    .flatMap(({ texts }) => texts.map(packPath))
    .find((path) => !sources.includes(path));
  if (lost) throw new Error(`The app has no ${lost}, with which it starts`);
  return steps.map((step) =>
    outputs.flatMap((output) => {
      const how = howToFetch(output, step);
      return how ? [{ ...how, crossOrigin: '', href: `/${output.fileName}` }] : [];
    }),
  );
}

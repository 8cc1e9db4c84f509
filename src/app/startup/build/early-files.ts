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

type EarlyFile = Partial<Pick<HTMLLinkElement, 'rel' | 'as' | 'href' | 'crossOrigin'>>;

function howToFetch(
  output: Rollup.OutputAsset | Rollup.OutputChunk,
  { chunks, texts }: Step,
): EarlyFile | undefined {
  if (output.type === 'chunk')
    return chunks.includes(output.name) ? { rel: 'modulepreload' } : undefined;
  const { fileName, originalFileNames } = output;
  if (fileName.endsWith('.css') && chunks.some((name) => fileName.includes(`/${name}-`)))
    return { rel: 'preload', as: 'style' };
  const isText = texts.some((text) => originalFileNames.includes(`assets/${text}.json`));
  return isText ? { rel: 'preload', as: 'fetch' } : undefined;
}

/** What start-up would ask for one after the other. */
export const earlyFiles = (bundle: Rollup.OutputBundle): readonly (readonly EarlyFile[])[] =>
  steps.map((step) =>
    Object.values(bundle).flatMap((output) => {
      const how = howToFetch(output, step);
      return how ? [{ ...how, crossOrigin: '', href: `/${output.fileName}` }] : [];
    }),
  );

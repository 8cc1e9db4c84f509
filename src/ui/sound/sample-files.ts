import { loadPart } from '#platform/load-part.ts';

// The table is long and the app starts without it.
const loadTable = () => import('./sample-urls.ts');

/** The file of an asset; "audio/tick.wav" and "assets/audio/tick.wav" are the same one. */
export async function fetchSample(asset: string): Promise<Blob> {
  const { sampleUrls } = await loadPart(loadTable);
  const url = sampleUrls[`../../../assets/${asset.replace(/^assets\//, '')}`];
  if (!url) throw new Error('no such file');
  const response = await fetch(url, { priority: 'low' });
  if (!response.ok) throw new Error(`status ${response.status}`);
  return response.blob();
}

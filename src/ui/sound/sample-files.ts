const urls = import.meta.glob<string>('../../../assets/audio/**/*.wav', {
  query: '?url',
  import: 'default',
  eager: true,
});

/** The file of an asset; "audio/tick.wav" and "assets/audio/tick.wav" are the same one. */
export async function fetchSample(asset: string): Promise<Blob> {
  const url = urls[`../../../assets/${asset.replace(/^assets\//, '')}`];
  if (!url) throw new Error(`no such sample: ${asset}`);
  const response = await fetch(url, { priority: 'low' });
  if (!response.ok) throw new Error(`${asset}: status ${response.status}`);
  return response.blob();
}

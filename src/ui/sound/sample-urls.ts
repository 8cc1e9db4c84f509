/** Where each sample lies, under its path as seen from here. */
export const sampleUrls = import.meta.glob<string>('../../../assets/audio/**/*.wav', {
  query: '?url',
  import: 'default',
  eager: true,
});

/*
 * While Vite builds, answers each import of a WAV file's URL by emitting a FLAC file in its place.
 * The load hook reads the WAV, flacOf encodes it, and the returned module exports the URL that
 * Rollup fills in for the emitted asset.
 */
import { readFileSync } from 'node:fs';
import { basename } from 'node:path';
import libflac from 'libflacjs';
import { Encoder } from 'libflacjs/lib/encoder.js';
import type { Plugin } from 'vite';

/** As `tools/sound/wav.ts` writes them: one channel of 16 bits after a head of this length. */
const headLength = 44;

const openLibrary = (): Promise<libflac.Flac> =>
  new Promise((resolve) => {
    const flac = libflac();
    if (flac.isReady()) resolve(flac);
    else flac.on('ready', () => resolve(flac));
  });

function flacOf(wav: Buffer, flac: libflac.Flac): Uint8Array {
  const encoder = new Encoder(flac, {
    sampleRate: wav.readUInt32LE(24),
    channels: wav.readUInt16LE(22),
    bitsPerSample: wav.readUInt16LE(34),
    compression: 8,
  });
  // The copy gives the samples a buffer of their own. A Buffer may be a view into a larger one,
  // whose whole memory .buffer would return.
  const samples = new Int16Array(new Uint8Array(wav.subarray(headLength)).buffer);
  // The call without samples finishes the stream.
  const isEncoded = encoder.encode(Int32Array.from(samples)) && encoder.encode();
  const file = encoder.getSamples();
  encoder.destroy();
  if (!isEncoded) throw new Error('A sample could not be encoded');
  return file;
}

/** Ships the samples as FLAC, which has every one of their values in less than half the room. */
export function flacSamples(): Plugin {
  let library: Promise<libflac.Flac> | undefined;
  return {
    name: 'flac-samples',
    apply: 'build',
    enforce: 'pre',
    load: {
      filter: { id: /\.wav\?url$/ },
      async handler(id) {
        // Keeps the promise rather than the library, so that loads which overlap share one
        // opening.
        library ??= openLibrary();
        const path = id.replace(/\?url$/, '');
        const reference = this.emitFile({
          type: 'asset',
          name: basename(path).replace('.wav', '.flac'),
          source: flacOf(readFileSync(path), await library),
        });
        return `export default import.meta.ROLLUP_FILE_URL_${reference}`;
      },
    },
  };
}

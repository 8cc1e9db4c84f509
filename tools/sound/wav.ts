/*
 * Packs a signal into one buffer: 44 bytes of header, then two bytes for each sample.
 */
import { type Signal, sampleRate } from './signal.ts';

/** A mono 16-bit WAV file. */
export function wavOf(signal: Signal): Buffer {
  const dataBytes = signal.length * 2;
  const file = Buffer.alloc(44 + dataBytes);
  file.write('RIFF', 0);
  // Counts the bytes after this field: the remaining 36 of the header and the data.
  file.writeUInt32LE(36 + dataBytes, 4);
  file.write('WAVEfmt ', 8);
  file.writeUInt32LE(16, 16);
  file.writeUInt16LE(1, 20);
  file.writeUInt16LE(1, 22);
  file.writeUInt32LE(sampleRate, 24);
  file.writeUInt32LE(sampleRate * 2, 28);
  file.writeUInt16LE(2, 32);
  file.writeUInt16LE(16, 34);
  file.write('data', 36);
  file.writeUInt32LE(dataBytes, 40);
  signal.forEach((value, i) => {
    // Needs samples between -1 and 1: 1.1 would become 36044, which `writeInt16LE` rejects with a
    // RangeError.
    file.writeInt16LE(Math.round(value * 32767), 44 + i * 2);
  });
  return file;
}

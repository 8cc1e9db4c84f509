/*
 * Reads a whole catalogue at once and maps each original to its translation, pairing two tables by
 * index.
 */
import { readFileSync } from 'node:fs';

/** The pairs of a compiled gettext file (`.mo`, little-endian). */
export function gettextCatalog(file: string): Map<string, string> {
  const bytes = readFileSync(file);
  if (bytes.readUInt32LE(0) !== 0x950412de) throw new Error(`${file} is no gettext catalogue`);
  const textAt = (table: number, index: number) => {
    // An entry is eight bytes, length before offset: for a table at 28, entry 2 has them at 44 and
    // 48.
    const length = bytes.readUInt32LE(table + 8 * index);
    const start = bytes.readUInt32LE(table + 8 * index + 4);
    return bytes.toString('utf8', start, start + length);
  };
  const originals = bytes.readUInt32LE(12);
  const translations = bytes.readUInt32LE(16);
  return new Map(
    Array.from({ length: bytes.readUInt32LE(8) }, (_, index) => [
      textAt(originals, index),
      textAt(translations, index),
    ]),
  );
}

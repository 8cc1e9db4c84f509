import { sha256Hex } from '#base/digests.ts';
import { utf8Bytes } from '#base/utf8-bytes.ts';
import { utf8Length } from '#base/utf8-length.ts';

/** Each field stands behind its length in bytes, so that no text can run over into the next. */
export function buildSeedPreimage(fields: readonly string[]): Uint8Array {
  const frames = fields.map((field) => `${utf8Length(field)}:${field}`);
  return utf8Bytes(`TESSAVEL-SEED-V2\n${frames.join('')}`);
}

export interface SeedDraw {
  /** The number drawn, as 16 hex digits. */
  readonly hex: string;
  /** 0 to 383: one for every pair of trigrams with a moving line. */
  readonly value: number;
}

const outcomes = 384n;
const fairLimit = 2n ** 64n - (2n ** 64n % outcomes);

export function seedHash(parts: readonly string[]): SeedDraw {
  for (let attempt = 0; ; attempt++) {
    const hex = sha256Hex(buildSeedPreimage([...parts, String(attempt)])).slice(0, 16);
    const drawn = BigInt(`0x${hex}`);
    // A number above the limit would favour the low outcomes, so the next attempt decides.
    if (drawn < fairLimit) return { hex, value: Number(drawn % outcomes) };
  }
}

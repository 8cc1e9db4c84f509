import { sha256Hex } from '#base/digests.ts';
import { buildSeedPreimage } from './seed-hash.ts';
import { SignEngineError } from './sign-engine-error.ts';

const seedIdPattern = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/;

/** A lower-case UUID of version 4. */
export function isSeedId(text: string): boolean {
  return seedIdPattern.test(text);
}

/** Stands for a birth moment in a cast without telling it. */
export function deriveNatalToken(seedId: string, natalKey: string): string {
  if (!isSeedId(seedId)) throw new SignEngineError(40005, 'seed_id 不是小写 UUID v4');
  if (natalKey === '') throw new SignEngineError(40005, 'natalKey 不能为空');
  return sha256Hex(buildSeedPreimage(['natal-token/1', seedId, natalKey]));
}

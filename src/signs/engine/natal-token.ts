import { sha256Hex } from '#base/digests.ts';
import { isUuidV4 } from '#base/uuid.ts';
import { buildSeedPreimage } from './seed-hash.ts';
import { SignEngineError } from './sign-engine-error.ts';

/** Stands for a birth moment in a cast without telling it. */
export function deriveNatalToken(seedId: string, natalKey: string): string {
  if (!isUuidV4(seedId)) throw new SignEngineError(40005, 'seed_id 不是小写 UUID v4');
  if (natalKey === '') throw new SignEngineError(40005, 'natalKey 不能为空');
  return sha256Hex(buildSeedPreimage(['natal-token/1', seedId, natalKey]));
}

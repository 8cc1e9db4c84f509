/*
 * Takes a pack's SHA-256 over its compact JSON without the digest member, so the digest can stand
 * inside the text it covers.
 */
import { sha256Hex } from '#base/digests.ts';
import { compactJson } from './compact-json.ts';

const member = 'sha256';

export const packDigest = (text: string): string => sha256Hex(compactJson(text, member));

/** Whether a pack arrived as it was published. */
export function verifyPackDigest(text: string, pack: Readonly<Record<string, unknown>>): boolean {
  const stated = pack[member];
  return typeof stated === 'string' && stated.length === 64 && stated === packDigest(text);
}

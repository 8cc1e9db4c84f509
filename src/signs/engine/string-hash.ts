import { fnv1aScalar, fnv1aUtf16, type StringHash } from '#base/fnv1a.ts';
import { SignEngineError } from './sign-engine-error.ts';

/** Signs from before there were hash rules were hashed over UTF-16 units. */
export function stringHashFor(hashRule: string | undefined): StringHash {
  if (hashRule === undefined) return fnv1aUtf16;
  if (hashRule === 'fnv1a-scalar/2') return fnv1aScalar;
  throw new SignEngineError(40004, `未知字符串散列规则 ${hashRule}`);
}

export function hex8(hash: number): string {
  return hash.toString(16).padStart(8, '0');
}

/** Hashes a sign's input key with more text behind it. */
export type HashWithKey = (more: string) => number;

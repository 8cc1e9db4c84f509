/*
 * Checks where the three hashes agree, where they part, and that they can be continued.
 */
import { expect, test } from 'vitest';
import { fnv1aScalar, fnv1aUtf8, fnv1aUtf16 } from './fnv1a.ts';

test('the three forms agree on ASCII and on nothing else', () => {
  expect([fnv1aUtf16, fnv1aScalar, fnv1aUtf8].map((hash) => hash(''))).toEqual(
    Array(3).fill(2166136261),
  );
  expect([fnv1aUtf16, fnv1aScalar, fnv1aUtf8].map((hash) => hash('abc'))).toEqual(
    Array(3).fill(0x1a47e90b),
  );
  // The same text takes three steps by UTF-16 units, two by scalar values and seven by UTF-8
  // bytes.
  expect(new Set([fnv1aUtf16, fnv1aScalar, fnv1aUtf8].map((hash) => hash('卦🪙'))).size).toBe(3);
});

test('a lone surrogate counts as the replacement character among scalar values only', () => {
  expect(fnv1aScalar('a\ud83d')).toBe(fnv1aScalar('a\ufffd'));
  expect(fnv1aUtf16('a\ud83d')).not.toBe(fnv1aUtf16('a\ufffd'));
});

test('a hash goes on from a prefix', () => {
  expect(fnv1aScalar('|🪙t1', fnv1aScalar('霁川🪙'))).toBe(fnv1aScalar('霁川🪙|🪙t1'));
});

/*
 * Pins the exact canonical text of awkward values, the refusal of NaN, and the ids derived from
 * names.
 */
import { expect, test } from 'vitest';
import { canonicalJson } from './canonical-json.ts';
import { isUuidV4, randomUuidV4, uuidV5 } from './uuid.ts';

// Names sort by UTF-16 units: '10' precedes '9', and 😀, which begins with 0xD83D, precedes ﬀ at
// 0xFB00 despite its higher code point.
test.each([
  [{ b: 1, a: [true, null, 'x'], B: {} }, '{"B":{},"a":[true,null,"x"],"b":1}'],
  [{ '10': 0, '9': -0, ﬀ: 1, '😀': 2 }, '{"10":0,"9":0,"😀":2,"ﬀ":1}'],
  [
    { b: [{ 2: 'x', 10: undefined, 1: 'y' }, undefined], a: 1 },
    '{"a":1,"b":[{"1":"y","2":"x"},null]}',
  ],
  [
    [100.0, 1e-7, 0.000001, 1e20, 1e21, -2.5],
    '[100,1e-7,0.000001,100000000000000000000,1e+21,-2.5]',
  ],
  ['"\\\b\u0001/é', '"\\"\\\\\\b\\u0001/é"'],
])('%j has one canonical text', (value, text) => {
  expect(canonicalJson(value)).toBe(text);
});

test('what is no number is refused', () => {
  expect(() => canonicalJson([Number.NaN])).toThrow('non_finite_json_number');
});

test('names give lasting ids, chance gives new ones', () => {
  expect(uuidV5('sign-action:a:b')).toBe('83469ca0-6668-5826-9812-5b75cdb34123');
  expect(isUuidV4(randomUuidV4())).toBe(true);
  expect(isUuidV4(uuidV5('a'))).toBe(false);
});

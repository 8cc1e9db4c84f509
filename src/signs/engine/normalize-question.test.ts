/*
 * Pins the form that a question is brought into and where it is refused: 4096 one-byte letters
 * pass, while 1366 characters of three bytes make 4098 and fail.
 */
import { expect, test } from 'vitest';
import { normalizeQuestion } from './normalize-question.ts';

test('a question is brought into one form', () => {
  expect(normalizeQuestion(' \u3000Cafe\u0301?\r\n')).toBe('\u3000Caf\u00e9?');
  expect(normalizeQuestion(' \n')).toBe('');
  expect(normalizeQuestion('🪙')).toBe('🪙');
  expect(() => normalizeQuestion('🪙\ud83e')).toThrow('所问含孤立代理项');
  expect(normalizeQuestion('a'.repeat(4096))).toHaveLength(4096);
  expect(() => normalizeQuestion('字'.repeat(1366))).toThrow('所问超过 4096 字节');
});
